/** The categories of business pages. The first one has the id 1. */
export type PageCategoryName = { fr: string; en: string };

export const pageCategories: readonly PageCategoryName[] = [
  { fr: 'Restaurant', en: 'Restaurant' },
  { fr: 'Épicerie et marché', en: 'Groceries and market' },
  { fr: 'Commerce de proximité', en: 'Local shop' },
  { fr: 'Mode et beauté', en: 'Fashion and beauty' },
  { fr: 'Art et artisanat', en: 'Arts and crafts' },
  { fr: 'Musique et spectacle', en: 'Music and shows' },
  { fr: 'Médias et presse', en: 'Media and press' },
  { fr: 'Culture et loisirs', en: 'Culture and leisure' },
  { fr: 'Sport', en: 'Sport' },
  { fr: 'Santé et bien-être', en: 'Health and wellness' },
  { fr: 'Éducation et formation', en: 'Education and training' },
  { fr: 'Agriculture et jardin', en: 'Farming and gardening' },
  { fr: 'Transport et voyage', en: 'Transport and travel' },
  { fr: 'Services à domicile', en: 'Home services' },
  { fr: 'Association', en: 'Non-profit' },
];
