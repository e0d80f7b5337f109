/** The comments on opinions, oldest first. */
export type Reply = {
  /** Username. */
  by: string;
  /** `Commentaire audio` on a voice note. */
  text: string;
  /** Position (from 0) of the reply that this one answers; the comment itself when absent. */
  answers?: number;
  file?: string;
  /** Like, love, haha, wow, sad, angry. */
  reactions?: readonly [number, number, number, number, number, number];
};

export type Comment = Omit<Reply, 'answers'> & {
  suggestion?: true;
  poll?: readonly { text: string; votes: number }[];
  replies?: readonly Reply[];
};

export type Thread = {
  /** Key of an opinion. */
  under: string;
  comments: readonly Comment[];
};

export const threads: readonly Thread[] = [
  {
    under: 'manguier',
    comments: [
      {
        by: 'mariam_t',
        text: 'Je vote « un peu ». La dernière fois qu’on a dit « beaucoup », on a eu un poteau avec deux feuilles.',
        reactions: [9, 0, 11, 0, 0, 0],
        replies: [
          { by: 'desire_ak', text: 'Le poteau a quand même donné onze mangues.' },
          {
            by: 'mariam_t',
            text: 'Onze mangues et trois disputes, @[Désiré Akpa](65).',
            answers: 0,
            reactions: [1, 0, 8, 0, 0, 0],
          },
        ],
      },
      {
        by: 'wilfried_z',
        text: 'Mon toit est juste en dessous. La nuit, chaque mangue qui tombe me réveille. J’ai fait un graphique.',
        file: 'photos/graphique-des-mangues.jpg',
        reactions: [4, 0, 15, 1, 0, 0],
        replies: [
          { by: 'yao_serge', text: 'Ce graphique entre au programme dès lundi.' },
          { by: 'wilfried_z', text: 'Pic à 3 h 20, @[Serge Yao](15). Toujours 3 h 20.', answers: 0 },
          {
            by: 'yao_serge',
            text: 'Ce n’est pas la gravité, ça. C’est une chauve-souris.',
            answers: 1,
            reactions: [7, 0, 9, 2, 0, 0],
          },
        ],
      },
      {
        by: 'tiana_r',
        text: 'Botaniste ici. Ne coupez jamais plus d’un quart de la couronne, et pas pendant la floraison. L’arbre vous remerciera, lentement.',
        suggestion: true,
        reactions: [24, 6, 0, 1, 0, 0],
        replies: [
          {
            by: 'awa',
            text: 'Merci @[Tiana Rakotonandrasana](63) ! On a enfin quelqu’un qui sait. Un quart, donc. Qui a un mètre ?',
          },
        ],
      },
      {
        by: 'ben',
        text: 'Je ne comprends pas tout, mais je suis pour le mangue.',
        reactions: [3, 5, 14, 0, 0, 0],
        replies: [
          { by: 'awa', text: 'LA mangue, Ben.' },
          { by: 'ben', text: 'Je suis aussi pour elle.', answers: 0, reactions: [2, 9, 16, 0, 0, 0] },
        ],
      },
      {
        by: 'fatou_cisse',
        text: 'Les petits de la maternelle font la sieste dessous. Je vous demande de penser à trente enfants qui n’ont pas dormi.',
        reactions: [16, 4, 6, 0, 0, 0],
      },
      {
        by: 'emmanuel_tk',
        text: 'Question préalable : à qui appartient cet arbre ? Sans titre de propriété, on ne taille pas, on discute.',
        reactions: [3, 0, 8, 0, 0, 2],
        replies: [{ by: 'gloria_a', text: 'Enfin quelqu’un qui pose la vraie question. Qui l’a planté ?' }],
      },
      {
        by: 'ibrahim_s',
        text: 'Je sais qui l’a planté. Le vieux Kacou, en 1971, avec un noyau qu’il avait dans la poche. Il attendait le bus.',
        reactions: [12, 22, 0, 14, 0, 0],
        replies: [
          { by: 'brice_k', text: 'Attendez. Kacou, comme mon grand-père ?' },
          {
            by: 'ibrahim_s',
            text: 'Comme ton grand-père, petit. Le bus n’est jamais venu, l’arbre oui.',
            answers: 0,
            reactions: [5, 31, 2, 6, 0, 0],
          },
        ],
      },
      {
        by: 'brice_k',
        text: 'Commentaire audio',
        file: 'audio/entierement-d-accord.m4a',
        reactions: [4, 2, 0, 0, 0, 0],
      },
      {
        by: 'rokia_c',
        text: 'Donc j’achète mes mangues au marché alors que l’arbre appartient à un maître-nageur ?',
        reactions: [2, 0, 19, 0, 0, 0],
      },
      {
        by: 'brice_k',
        text: 'Je viens d’appeler ma mère. Elle pleure, elle rit, et elle demande si on a gardé le banc.',
        reactions: [3, 26, 1, 0, 2, 0],
        replies: [{ by: 'awa', text: 'Le banc est toujours là. Il est orange maintenant, on est désolés.' }],
      },
      {
        by: 'yao_serge',
        text: 'On installe un filet sous les branches côté toits. Les mangues arrivent entières, les voisins dorment, la science gagne.',
        suggestion: true,
        reactions: [27, 3, 2, 3, 0, 0],
        replies: [
          { by: 'papa_moussa', text: 'J’ai deux vieux filets. Ils ont attrapé plus gros que ça.' },
          { by: 'yao_serge', text: 'Vendu, @[Papa Moussa Faye](41). Paiement en mangues.', answers: 0 },
        ],
      },
      {
        by: 'adjoua_k',
        text: 'Je peux faire la taille samedi avec deux camarades d’agronomie. On apporte les gants, vous apportez l’échelle.',
        suggestion: true,
        reactions: [18, 7, 0, 0, 0, 0],
      },
      {
        by: 'brice_k',
        text: 'Quelqu’un a mon échelle. Je répète : quelqu’un a MON échelle.',
        reactions: [2, 0, 24, 0, 0, 0],
        replies: [
          { by: 'wilfried_z', text: '…' },
          { by: 'brice_k', text: 'Wilfried.', answers: 0, reactions: [1, 0, 17, 0, 0, 0] },
          { by: 'wilfried_z', text: 'Elle est en très bon état.', answers: 1, reactions: [0, 0, 21, 0, 0, 0] },
        ],
      },
      {
        by: 'radio_quartier',
        text: 'On peut passer l’histoire du vieux Kacou à l’antenne demain matin ? Avec l’accord de la famille, bien sûr.',
        reactions: [15, 8, 0, 0, 0, 0],
        replies: [{ by: 'brice_k', text: 'Ma mère dit oui. Elle demande aussi à choisir la chanson.' }],
      },
      {
        by: 'gloria_a',
        text: 'Pour samedi, à quelle heure ?',
        poll: [
          { text: '7 h, avant la chaleur', votes: 19 },
          { text: '9 h, après le café', votes: 12 },
          { text: '16 h, comme des gens normaux', votes: 5 },
        ],
        reactions: [6, 0, 1, 0, 0, 0],
      },
      {
        by: 'kim',
        text: 'Je n’habite même pas ce pays et je suis très investi·e dans cet arbre.',
        reactions: [4, 9, 18, 0, 0, 0],
      },
      {
        by: 'dan',
        text: 'Same. I had to translate forty comments and I regret nothing.',
        reactions: [3, 4, 12, 0, 0, 0],
      },
      {
        by: 'maison',
        text: 'Samedi, on s’occupe du jus de mangue et d’une grande marmite. Venez avec un bol.',
        reactions: [21, 17, 0, 0, 0, 0],
      },
      {
        by: 'clarisse_n',
        text: 'Faites attention au câble qui passe dans les branches. Si vous le coupez, plus d’internet, et donc plus de débat.',
        suggestion: true,
        reactions: [17, 0, 13, 1, 0, 0],
      },
      {
        by: 'sophie_vdb',
        text: 'Un plan rapide du carrefour, avec le filet côté toits et la sieste côté école. À l’échelle. (Celle de Brice.)',
        file: 'photos/plan-du-carrefour.jpg',
        reactions: [11, 3, 15, 0, 0, 0],
      },
      {
        by: 'aya_d',
        text: 'Je viens avec des cordes et quatre randonneurs qui aiment se lever tôt.',
        reactions: [9, 4, 0, 0, 0, 0],
      },
      {
        by: 'fay',
        text: 'Je filme. Ne coiffez pas l’arbre avant mon arrivée.',
        file: 'videos/park-morning.mp4',
        reactions: [6, 8, 7, 0, 0, 0],
      },
      {
        by: 'desire_ak',
        text: 'Et les onze mangues de la dernière fois, on en parle quand ?',
        reactions: [0, 0, 14, 0, 0, 0],
        replies: [{ by: 'mariam_t', text: 'Jamais.' }],
      },
      {
        by: 'ibrahim_s',
        text: 'Le vieux Kacou disait : « Celui qui attend à l’ombre doit un merci à quelqu’un. » Voilà. À samedi.',
        reactions: [14, 29, 0, 0, 1, 0],
      },
      {
        by: 'awa',
        text: 'Résumé : samedi 7 h, un quart de la couronne, deux filets, une échelle retrouvée, une marmite. Et une petite plaque au nom du monsieur qui attendait le bus. Merci à tous, vous êtes impossibles et je vous aime. 🥭',
        reactions: [19, 36, 1, 0, 0, 0],
      },
    ],
  },
  {
    under: 'warm-loaf',
    comments: [
      {
        by: 'olivia_hart',
        text: 'Asking for a friend who is holding a knife and butter: yes.',
        reactions: [5, 2, 9, 0, 0, 0],
      },
      {
        by: 'awa',
        text: 'Chez nous, on appelle ça « goûter pour vérifier ».',
        reactions: [4, 6, 5, 0, 0, 0],
        replies: [{ by: 'ben', text: 'I have verified two loaves.' }],
      },
      { by: 'priya_n', text: 'As a doctor: wait ten minutes. As a person: don’t.', reactions: [9, 1, 12, 0, 0, 0] },
    ],
  },
  {
    under: 'fay-vagues',
    comments: [
      { by: 'papa_moussa', text: 'On dirait chez moi, mais avec moins de travail.', reactions: [6, 8, 7, 0, 0, 0] },
      {
        by: 'prisca_l',
        text: 'La lumière à la troisième seconde ! Avec quoi tu filmes ?',
        replies: [{ by: 'fay', text: 'Un téléphone, de la patience et un cousin qui tient la barque.' }],
        reactions: [2, 3, 0, 0, 0, 0],
      },
      { by: 'awa', text: 'Je l’ai regardée quatre fois. Mon riz a brûlé. Merci Fay.', reactions: [3, 7, 14, 0, 0, 0] },
    ],
  },
  {
    under: 'poll-soon',
    comments: [
      {
        by: 'sokhna_m',
        text: 'Le vrai vient du Sénégal. Bonne journée.',
        reactions: [12, 2, 4, 0, 0, 3],
        replies: [
          { by: 'marcus_ade', text: 'Respectfully, my grandmother would like a word.' },
          { by: 'sokhna_m', text: 'La mienne est déjà debout.', answers: 0, reactions: [3, 1, 16, 0, 0, 0] },
        ],
      },
      { by: 'zainab_u', text: 'I came for the poll, I’m staying for the war.', reactions: [4, 0, 13, 0, 0, 0] },
      { by: 'kwame_o', text: 'Quietly better. It is written right there.', reactions: [8, 0, 7, 0, 0, 1] },
    ],
  },
  {
    under: 'telephone',
    comments: [
      {
        by: 'yao_serge',
        text: 'Règle chez nous : le premier qui touche son téléphone fait la vaisselle. Je n’ai jamais autant parlé à mes enfants.',
        suggestion: true,
        reactions: [31, 6, 3, 0, 0, 0],
      },
      { by: 'kim', text: 'Je lis ce débat à table.', reactions: [2, 0, 25, 0, 0, 0] },
      {
        by: 'anne_lise',
        text: 'De mon temps, on cachait un livre sous la nappe. Rien n’a changé, sauf la nappe.',
        reactions: [13, 12, 4, 0, 0, 0],
      },
    ],
  },
  {
    under: 'lettre',
    comments: [
      {
        by: 'fatou_cisse',
        text: 'Les quarante cahiers partent demain. Et j’ai pleuré devant mes élèves, merci bien.',
        reactions: [10, 24, 0, 0, 2, 0],
        replies: [{ by: 'aminata_zongo', text: 'Mamie vous fait dire : « Bien, et maintenant les crayons. »' }],
      },
      {
        by: 'amelie_st',
        text: 'J’ai imprimé ce texte. Il est affiché à l’entrée de la bibliothèque, sous « Chut ».',
        reactions: [7, 19, 3, 0, 0, 0],
      },
      {
        by: 'ibrahim_s',
        text: 'Je peux conduire les gens le mardi. Gratuit, mais on raconte une histoire en route.',
        suggestion: true,
        reactions: [22, 17, 0, 0, 0, 0],
      },
      {
        by: 'julien_m',
        text: 'La faute, c’est à la septième ligne ?',
        replies: [{ by: 'aminata_zongo', text: 'Elle dit que non, et que vous devriez relire.' }],
        reactions: [0, 0, 15, 0, 0, 0],
      },
    ],
  },
  {
    under: 'sept',
    comments: [
      {
        by: 'sophie_vdb',
        text: 'La jetée dans la brume, au-dessus d’un canapé clair. Ne me remerciez pas, je facture.',
        reactions: [6, 2, 5, 0, 0, 0],
      },
      { by: 'rodrigue237', text: 'Le cerf-volant dans la chambre des petits.', reactions: [4, 3, 0, 0, 0, 0] },
      { by: 'giulia_p', text: 'The video of the fruit. In the kitchen. For ever.', reactions: [2, 5, 3, 0, 0, 0] },
    ],
  },
  {
    under: 'sono',
    comments: [
      {
        by: 'rodrigue237',
        text: 'Est-ce que le voisin joue du makossa ? Parce que là, c’est clairement culturel.',
        reactions: [7, 1, 14, 0, 0, 0],
      },
      {
        by: 'claire_d',
        text: 'Je rentre de garde à 7 h. À 7 h 10, il fait la balance.',
        reactions: [1, 0, 6, 0, 11, 2],
      },
      {
        by: 'callum_r',
        text: 'Put the speakers on foam. It costs nothing and saves marriages.',
        suggestion: true,
        reactions: [19, 2, 6, 0, 0, 0],
      },
    ],
  },
  {
    under: 'travaux',
    comments: [
      {
        by: 'blaise_o',
        text: 'À vélo, aucun changement. Je le signale avec beaucoup de tact.',
        reactions: [5, 0, 12, 0, 0, 3],
      },
      {
        by: 'ibrahim_s',
        text: 'Commentaire audio',
        file: 'audio/bloque-au-carrefour.m4a',
        reactions: [1, 0, 16, 0, 3, 0],
      },
    ],
  },
  {
    under: 'awa-epinglee',
    comments: [
      { by: 'ben', text: 'Bonjour, je m’appelle Ben et je passe le plat.', reactions: [3, 8, 6, 0, 0, 0] },
      {
        by: 'mariam_t',
        text: 'Toujours la première à lancer un projet, toujours la dernière à partir.',
        reactions: [5, 12, 0, 0, 0, 0],
      },
    ],
  },
  {
    under: 'banc',
    comments: [
      {
        by: 'mariam_t',
        text: 'Orange. On le verra de loin, même les soirs de coupure.',
        reactions: [6, 1, 0, 0, 0, 0],
      },
      {
        by: 'wilfried_z',
        text: 'Attention, peinture fraîche. Je l’écris assis dessus.',
        reactions: [0, 0, 23, 0, 1, 0],
      },
    ],
  },
  {
    under: 'five-tiles',
    comments: [
      { by: 'ben', text: 'La girafe a posé exprès.', file: 'photos/applause.gif', reactions: [3, 1, 2, 0, 0, 0] },
    ],
  },
];
