/** The gifts, by price. The logo is a file under `backend/media/`. */
export type Gift = { name: string; tag: string; coins: number; logo: string };

export const gifts: readonly Gift[] = [
  { name: 'Bravo', tag: 'APPLAUSE', coins: 0, logo: 'gifts/applause.png' },
  { name: 'Rose', tag: 'ROSE', coins: 1, logo: 'gifts/rose.png' },
  { name: 'Café', tag: 'COFFEE', coins: 5, logo: 'gifts/coffee.png' },
  { name: 'Trophée', tag: 'TROPHY', coins: 100, logo: 'gifts/trophy.png' },
  { name: 'Royalty', tag: 'ROYALTY', coins: 2000, logo: 'gifts/royalty.png' },
  { name: 'Diamant', tag: 'DIAMOND', coins: 50000, logo: 'gifts/diamond.png' },
];
