/** Awa's conversations, the latest first; the messages of each oldest first. */
export type Message = {
  from: 'awa' | 'them';
  /** Null on files without a text. */
  text: string | null;
  /** Paths under `backend/media/`. */
  files?: readonly string[];
  /** Position (from 0) of the message that this one answers. */
  answers?: number;
  /** The message of another conversation that this one forwards, with its files. */
  forwards?: { with: string; message: number };
  /** Key of the story that it answers. */
  story?: string;
  /** How long ago it was sent. */
  minutes: number;
};

export type Conversation = {
  /** Username. */
  with: string;
  muted?: true;
  /** How many of the last messages awa has not read. */
  unread?: number;
  messages: readonly Message[];
};

export const conversations: readonly Conversation[] = [
  {
    with: 'ben',
    messages: [
      {
        from: 'them',
        text: 'Bonjour Awa ! Je suis arrivé à l’aéroport. De Bristol. Pas de chez toi. Pardon.',
        minutes: 6641,
      },
      { from: 'awa', text: '😂 Tu m’as fait peur, j’ai déjà pris les clés de la voiture.', minutes: 6638 },
      { from: 'them', text: 'My French teacher is proud and worried.', minutes: 6636 },
      { from: 'awa', text: 'You packed light, I hope?', minutes: 6632 },
      { from: 'them', text: 'Yes. Three shirts and six loaves.', minutes: 6631 },
      { from: 'awa', text: 'Ben.', minutes: 6630 },
      { from: 'them', text: 'They are gifts! One is for your mother.', minutes: 6629 },
      { from: 'them', text: null, files: ['audio/late-train.m4a'], minutes: 6627 },
      { from: 'awa', text: 'Un train en retard AVANT l’avion ? Tu es déjà ivoirien.', minutes: 6621 },
      { from: 'them', text: 'I made it. I ran. The bread ran too.', minutes: 6566 },
      {
        from: 'awa',
        text: 'Voilà le programme de dimanche. Lis-le lentement, il y a des mots difficiles comme « 6 h du matin ».',
        files: ['documents/liste-de-courses.txt'],
        minutes: 6546,
      },
      { from: 'them', text: 'What is “des chaises, pas on verra”?', minutes: 6537 },
      { from: 'awa', text: 'That is the most important line of the document.', minutes: 6535 },
      { from: 'them', text: 'Landed! It is warm. I am a loaf again.', minutes: 5295 },
      { from: 'awa', text: 'J’arrive. Je suis la dame qui court avec un panneau « PAIN ».', minutes: 5291 },
      { from: 'them', text: 'I see you. Everybody sees you.', minutes: 5273 },
      { from: 'awa', text: 'Maman a goûté le pain. Elle demande si tu es marié.', minutes: 4333 },
      { from: 'them', text: 'Please tell her the bread is single.', minutes: 4331 },
      {
        from: 'awa',
        text: 'Regarde, on est passés par là hier soir.',
        files: ['photos/night-bridge.jpg', 'photos/boats-at-dusk.jpg', 'photos/kite.jpg'],
        minutes: 4271,
      },
      { from: 'them', text: 'The second one! Can I print it?', answers: 18, minutes: 4266 },
      { from: 'awa', text: 'Oui, mais tu la mets dans ta cuisine, pas dans ton four.', minutes: 4263 },
      { from: 'them', text: 'Qui est dans le bus demain ?', minutes: 4083 },
      { from: 'awa', text: 'Brice conduit, Mariam commande, Serge compte, toi tu tiens la glace.', minutes: 4079 },
      { from: 'them', text: 'I can hold ice. I am English.', minutes: 4078 },
      {
        from: 'awa',
        text: 'Le budget, pour que tu comprennes pourquoi Serge soupire.',
        files: ['documents/budget-bassam.xlsx'],
        minutes: 4071,
      },
      {
        from: 'them',
        text: '“Glace (elle a fondu) : 3 000 F.” But we have not left yet!',
        answers: 24,
        minutes: 4063,
      },
      { from: 'them', text: 'The ice has melted.', minutes: 3043 },
      { from: 'awa', text: 'Je sais. J’ai dit 3 000 F.', minutes: 3042 },
      { from: 'them', text: null, files: ['videos/evening-boats.mp4'], minutes: 3002 },
      {
        from: 'awa',
        text: 'Oh. Celle-là, tu la gardes pour les jours de pluie à Bristol.',
        answers: 28,
        minutes: 2996,
      },
      { from: 'them', text: 'So, every day.', minutes: 2995 },
      { from: 'awa', text: 'Brice dit que tu nages « comme quelqu’un qui a perdu ses lunettes ».', minutes: 2925 },
      { from: 'them', text: 'I HAVE lost my glasses.', minutes: 2924 },
      { from: 'awa', text: 'Papa Moussa les a retrouvées. Elles étaient sur Papa Moussa.', minutes: 2889 },
      { from: 'them', text: 'They suit him. Tell him to keep the smile and give me back the rest.', minutes: 2886 },
      {
        from: 'awa',
        text: 'Bon retour à toi. La maison est trop calme, le pain est fini, et Maman a posé ta photo près de la radio.',
        minutes: 1746,
      },
      { from: 'them', text: 'I am not crying, it is the onions. There are no onions on this plane.', minutes: 1734 },
      {
        from: 'them',
        text: 'Home. It rains. I put the photo in my kitchen.',
        files: ['photos/coffee.jpg'],
        minutes: 1034,
      },
      { from: 'awa', text: 'C’est une photo de café, Ben.', minutes: 1029 },
      { from: 'them', text: 'The photo is BEHIND the coffee. I am tired.', minutes: 1028 },
      { from: 'awa', text: null, forwards: { with: 'mariam_t', message: 1 }, minutes: 428 },
      { from: 'awa', text: 'Page 1 : « deux chiens et un coq ». Voilà, tu es au courant.', minutes: 427 },
      { from: 'them', text: 'I understood almost all of it! What is “sans vainqueur”?', minutes: 413 },
      { from: 'awa', text: 'It means they will talk about it again on Tuesday.', minutes: 411 },
      { from: 'them', text: 'That coffee in your story. I can smell it from here.', story: 'cafe', minutes: 191 },
      { from: 'awa', text: 'Recette : de l’eau, du café, et ne pas répondre au téléphone.', minutes: 182 },
      {
        from: 'them',
        text: 'The farm next door wants a school garden. I wrote the slides. Too much mud?',
        files: ['documents/school-garden.pptx'],
        minutes: 52,
      },
      { from: 'awa', text: 'Il n’y a jamais trop de boue. Envoie-le à Fatou, elle a 41 bassines.', minutes: 41 },
      { from: 'them', text: 'Je reviens en mars. C’est décidé. J’apporte huit pains.', minutes: 16 },
      { from: 'awa', text: 'Maman a dit dix.', minutes: 12 },
    ],
  },
  {
    with: 'mariam_t',
    unread: 3,
    messages: [
      { from: 'awa', text: 'Tu as pris des notes hier ? Moi j’ai seulement dessiné le coq.', minutes: 1809 },
      {
        from: 'them',
        text: 'Bien sûr. Tout y est, même les soupirs.',
        files: ['documents/compte-rendu-reunion.docx'],
        minutes: 1784,
      },
      { from: 'awa', text: 'Tu es une merveille. Je le partage aux voisins.', minutes: 1780 },
      { from: 'them', text: 'Enlève juste la ligne sur le beau-frère de Serge.', minutes: 1778 },
      { from: 'awa', text: 'Quelle ligne ? 😇', minutes: 1777 },
      { from: 'them', text: 'Au fait, samedi, c’est bien 7 h pour le manguier ?', minutes: 37 },
      {
        from: 'them',
        text: 'Je demande parce que Wilfried dit 9 h, et Wilfried a une échelle qui n’est pas à lui.',
        minutes: 36,
      },
      { from: 'them', text: null, files: ['photos/plan-du-carrefour.jpg'], minutes: 34 },
    ],
  },
  {
    with: 'gloria_a',
    messages: [
      {
        from: 'them',
        text: 'Merci pour ton message sur la plaque du vieux Kacou. J’ai préparé un texte, court et légal.',
        minutes: 165,
      },
      { from: 'awa', text: '« Court et légal », c’est le titre de ton autobiographie.', minutes: 153 },
      { from: 'them', text: '« Ici, un homme attendait le bus. Il a planté un noyau. Merci. »', minutes: 151 },
      { from: 'awa', text: 'Ne change rien.', minutes: 150 },
    ],
  },
  {
    with: 'fay',
    messages: [
      {
        from: 'awa',
        text: 'Ta vidéo des pirogues… J’ai appelé ma sœur pour la lui raconter, et après elle l’a vue, et elle m’a dit que je racontais mal.',
        minutes: 1940,
      },
      { from: 'them', text: 'Haha, merci Awa ! Je tourne la suite la semaine prochaine.', minutes: 1900 },
      { from: 'awa', text: 'Tu viendrais filmer un arbre ?', minutes: 1894 },
      { from: 'them', text: 'Un arbre qui fait quoi ?', minutes: 1892 },
      { from: 'awa', text: 'Il attend le bus depuis 1971.', minutes: 1891 },
      { from: 'them', text: 'J’arrive.', minutes: 1890 },
      {
        from: 'them',
        text: 'Je te mets un petit essai de montage. Garde-le pour toi !',
        files: ['videos/mountain-walk.mp4'],
        minutes: 450,
      },
      { from: 'awa', text: 'Gardé. Enfin, presque. Maman l’a vu.', minutes: 420 },
    ],
  },
  {
    with: 'kim',
    muted: true,
    messages: [
      { from: 'them', text: 'Tu as vu ma dernière opinion ?', minutes: 726 },
      { from: 'awa', text: 'Laquelle des douze ?', minutes: 696 },
      { from: 'them', text: 'La huitième. Enfin, la neuvième si on compte celle que j’ai supprimée.', minutes: 695 },
      { from: 'them', text: 'Et celle de 14 h 06 ?', minutes: 605 },
      { from: 'them', text: 'Et celle de 14 h 11 ?', minutes: 600 },
    ],
  },
  {
    with: 'ibrahim_s',
    messages: [
      { from: 'awa', text: 'Bonjour tonton Ibrahim, il reste une place pour Bouaké vendredi ?', minutes: 1531 },
      { from: 'them', text: 'Pour toi, toujours. 5 h devant la pharmacie.', minutes: 1509 },
      { from: 'awa', text: '5 h comme 5 h, ou 5 h comme 5 h 30 ?', minutes: 1506 },
      { from: 'them', text: null, files: ['audio/bloque-au-carrefour.m4a'], minutes: 1502 },
      { from: 'awa', text: 'J’ai compris. Je mets trois réveils.', minutes: 1500 },
    ],
  },
  {
    with: 'papa_moussa',
    messages: [
      { from: 'awa', text: 'Bonjour Papa Moussa, les deux filets sont bien arrivés, merci !', minutes: 1948 },
      { from: 'them', text: 'Attention, le bleu a des souvenirs. Il sent un peu.', minutes: 1903 },
      { from: 'awa', text: 'Les mangues s’y feront.', minutes: 1900 },
    ],
  },
  {
    with: 'giulia_p',
    messages: [
      {
        from: 'them',
        text: 'Ciao Awa! The peanut sauce worked. My grandmother is asking for your address.',
        minutes: 4328,
      },
      { from: 'awa', text: 'To write to me?', minutes: 4310 },
      { from: 'them', text: 'To move in.', minutes: 4309 },
      { from: 'awa', text: 'La chambre du fond est libre. Dis-lui d’apporter du fromage.', minutes: 4304 },
      {
        from: 'awa',
        text: 'Et voilà le menu de la cantine, pour la convaincre.',
        files: ['documents/menu-de-la-semaine.pdf'],
        minutes: 4303,
      },
      { from: 'them', text: 'She is packing.', minutes: 4300 },
    ],
  },
  {
    with: 'jon',
    messages: [
      { from: 'them', text: 'Bonjour chère cliente, j’ai une moto pour vous.', minutes: 9045 },
      { from: 'awa', text: 'Bonjour Jonathan. Je n’ai pas demandé de moto.', minutes: 9030 },
      { from: 'them', text: 'Justement, c’est une surprise.', minutes: 9029 },
      { from: 'them', text: 'Prix d’ami. Deux prix d’ami si tu prends aussi le frigo.', minutes: 9026 },
      { from: 'awa', text: 'Non merci, vraiment.', minutes: 9006 },
      { from: 'them', text: 'Et un terrain ? Vue sur la mer, à marée très haute.', minutes: 9002 },
      { from: 'awa', text: 'Je vais te bloquer, Jonathan. Avec le sourire.', minutes: 9000 },
    ],
  },
];
