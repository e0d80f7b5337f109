/** Stories of the last day, newest first. */
export type Story = {
  /** Set if other seed data refers to this story. */
  key?: string;
  /** Username. */
  by: string;
  /** Empty for a story without a text. */
  text: string;
  background: string;
  /** A picture, video or sound under `backend/media/`; none on a text story. */
  file?: string;
  /** For a video without a preview picture. */
  hasNoStill?: boolean;
  /** Visible to everybody, not only to buddies. */
  public: boolean;
  hours: number;
};

export const stories: readonly Story[] = [
  {
    by: 'fay',
    text: 'Ce soir, 19 h, la lagune. Apportez un pull et du silence.',
    background: '#22577A',
    public: true,
    hours: 0.6,
  },
  {
    by: 'ben',
    text: 'He comes every morning at eight. I have started to lay the table.',
    background: '#6F4E37',
    file: 'photos/squirrel.jpg',
    public: true,
    hours: 1.3,
  },
  { by: 'fay', text: '', background: '#000000', file: 'videos/evening-boats.mp4', public: true, hours: 2 },
  {
    by: 'awa',
    text: 'Samedi, 7 h, sous le manguier. Si vous dormez, on vous garde une mangue. Une.',
    background: '#C1440E',
    public: true,
    hours: 2.5,
  },
  {
    by: 'mariam_t',
    text: 'Quand la pharmacie est calme, je range. Quand j’ai fini de ranger, elle n’est plus calme.',
    background: '#17796B',
    public: false,
    hours: 3.2,
  },
  {
    by: 'ben',
    text: '',
    background: '#000000',
    file: 'videos/park-morning.mp4',
    hasNoStill: true,
    public: true,
    hours: 4,
  },
  {
    by: 'maison',
    text: 'Dessert du jour. Il en restait sept au moment de la photo.',
    background: '#A4161A',
    file: 'photos/fig.jpg',
    public: true,
    hours: 5,
  },
  {
    by: 'yao_serge',
    text: 'Contrôle surprise lundi. Maintenant, ce n’est plus une surprise, mais ça reste un contrôle.',
    background: '#3D348B',
    public: true,
    hours: 6,
  },
  {
    key: 'cafe',
    by: 'awa',
    text: 'Ne me parlez pas avant la deuxième tasse',
    background: '#7A3B1D',
    file: 'photos/coffee.jpg',
    public: false,
    hours: 7,
  },
  {
    by: 'radio_quartier',
    text: 'Le rappel de la réunion, en version sonore',
    background: '#22577A',
    file: 'audio/rappel-reunion.m4a',
    public: true,
    hours: 8,
  },
  {
    by: 'fay',
    text: 'Répétition. Le chat était en avance.',
    background: '#B5446E',
    file: 'videos/kitten-on-watch.mp4',
    public: false,
    hours: 9,
  },
  {
    by: 'aya_d',
    text: 'La récompense',
    background: '#1B4332',
    file: 'photos/summit-sunset.jpg',
    public: true,
    hours: 11,
  },
  {
    by: 'aya_d',
    text: [
      'Départ à quatre heures. Personne n’a parlé avant cinq heures, et c’était très bien ainsi.',
      'À la première crête, Kofi a sorti un thermos, puis un deuxième, puis une nappe. Une nappe.',
      'À la deuxième, le vent a pris la nappe. Elle vit maintenant au Ghana, où elle est sûrement heureuse.',
      'En haut, on ne voyait rien du tout. Alors on a attendu. Puis le soleil est passé sous les nuages, trois minutes, et tout le monde a compris pourquoi on se lève.',
      'On est redescendus en chantant faux. La prochaine fois, c’est le 9 janvier. Apportez une nappe.',
    ].join('\n\n'),
    background: '#1B4332',
    public: true,
    hours: 10.5,
  },
  {
    by: 'desire_ak',
    text: 'Mon astuce, gratuite, mais ne la donnez pas à mon cousin',
    background: '#BC6C25',
    file: 'audio/astuce-attieke.m4a',
    public: true,
    hours: 13,
  },
  {
    by: 'giulia_p',
    text: 'Sunday is a verb.',
    background: '#D00000',
    file: 'videos/fruit-and-coffee.mp4',
    public: true,
    hours: 16,
  },
  { by: 'brice_k', text: '', background: '#000000', file: 'photos/golden-jetty.jpg', public: true, hours: 19 },
];
