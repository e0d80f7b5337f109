/** The groups, in the order of their ids (the first is agora 1). */
export type Agora = {
  key: string;
  title: string;
  presentation: string;
  private: boolean;
  /** A file under `backend/media/`. */
  picture: string | null;
  /** The username of the creator. */
  by: string;
  /** The number of members, including the creator. */
  members: number;
  /** Awa's role. */
  awa: 'administrator' | 'member' | 'asked' | 'invited' | 'none';
};

export const agoras: readonly Agora[] = [
  {
    key: 'carrefour',
    title: 'Les voisins du carrefour',
    presentation:
      'Coupures d’eau, bons plans, objets perdus et débats sans fin : tout ce qui se passe à moins de dix minutes à pied du grand manguier. On reste polis, même avant le café.',
    private: false,
    picture: 'photos/paper-cups.jpg',
    by: 'awa',
    members: 45,
    awa: 'administrator',
  },
  {
    key: 'cuisine',
    title: 'Cuisine du dimanche',
    presentation:
      'On cuisine ensemble, chacun chez soi. Un plat par semaine, les photos le dimanche soir, et l’on ne juge que la sauce.',
    private: true,
    picture: 'photos/fig.jpg',
    by: 'awa',
    members: 12,
    awa: 'administrator',
  },
  {
    key: 'foot',
    title: 'Saturday five-a-side',
    presentation: 'Every Saturday, 4 pm, whoever turns up. Bring water and a short memory for the score.',
    private: false,
    picture: 'photos/pitch-grass.jpg',
    by: 'dan',
    members: 19,
    awa: 'member',
  },
  {
    key: 'bread',
    title: 'Bristol Bread Club',
    presentation: 'Sourdough, soda bread and things that were supposed to be bread. Starters are shared, secrets too.',
    private: true,
    picture: 'photos/coffee.jpg',
    by: 'ben',
    members: 9,
    awa: 'member',
  },
  {
    key: 'man',
    title: 'Randonneurs de Man',
    presentation: 'Départ à 6 h, retour quand les genoux le demandent. Indiquez votre niveau en faisant la demande.',
    private: true,
    picture: 'photos/summit-sunset.jpg',
    by: 'aya_d',
    members: 14,
    awa: 'asked',
  },
  {
    key: 'musique',
    title: 'Musiciens sans scène fixe',
    presentation: 'Pour trouver un bassiste, un local ou quelqu’un qui a une rallonge.',
    private: true,
    picture: 'photos/band-room.jpg',
    by: 'rodrigue237',
    members: 11,
    awa: 'invited',
  },
  {
    key: 'photo',
    title: 'Photographes du dimanche',
    presentation: 'Une photo par semaine, un thème, aucun filtre. Le thème du mois : l’eau.',
    private: false,
    picture: 'photos/boats-at-dusk.jpg',
    by: 'fay',
    members: 27,
    awa: 'none',
  },
  {
    key: 'ecole',
    title: 'Parents d’élèves de l’école des Manguiers',
    presentation: 'Sorties, cantine, cahiers perdus. Réservé aux parents de l’école.',
    private: true,
    picture: null,
    by: 'fatou_cisse',
    members: 16,
    awa: 'invited',
  },
  {
    key: 'animaux',
    title: 'Chats, chiens et autres patrons',
    presentation: 'Ils décident, nous publions les photos.',
    private: false,
    picture: 'photos/kitten.jpg',
    by: 'claire_d',
    members: 33,
    awa: 'none',
  },
  {
    key: 'code',
    title: 'Code and naps',
    presentation:
      'For people who fix things at 2 am and regret it at 9. Questions welcome, screenshots of text are not.',
    private: false,
    picture: 'photos/curved-facade.jpg',
    by: 'clarisse_n',
    members: 21,
    awa: 'none',
  },
  {
    key: 'trains',
    title: 'Trains de nuit',
    presentation: 'Horaires, couchettes du haut et petits déjeuners douteux. L’avion peut attendre.',
    private: false,
    picture: 'covers/storm-road.jpg',
    by: 'hannes',
    members: 13,
    awa: 'none',
  },
  {
    key: 'balcon',
    title: 'Jardins de balcon',
    presentation: 'Tomates, menthe, et un avocatier que personne n’ose jeter.',
    private: false,
    picture: 'photos/seedlings.jpg',
    by: 'tiana_r',
    members: 24,
    awa: 'member',
  },
  {
    key: 'wax',
    title: 'Wax, lin et fil',
    presentation: 'Couture pour débutants patients et pour pros généreux. Les patrons sont échangés le mercredi.',
    private: true,
    picture: 'photos/paint-brushes.jpg',
    by: 'ndeye_astou',
    members: 18,
    awa: 'none',
  },
  {
    key: 'lecteurs',
    title: 'Lecteurs de nuit',
    presentation: 'Un chapitre avant de dormir, ou sept.',
    private: false,
    picture: 'photos/owl.jpg',
    by: 'amelie_st',
    members: 4,
    awa: 'none',
  },
  {
    key: 'pont',
    title: 'Les amis du vieux pont, de la rivière et de ceux qui regardent passer les péniches',
    presentation: 'Promenades, vieilles photos et un banc à repeindre.',
    private: false,
    picture: 'photos/bridge-cables.jpg',
    by: 'sophie_vdb',
    members: 8,
    awa: 'none',
  },
];
