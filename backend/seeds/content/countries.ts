/** Countries by English name. The flag is a file under `backend/media/`; one country has none. */
export type CountryName = {
  /** Two letters, as in `people`. */
  code: string;
  /** The id in the sign-up list. */
  number: number;
  en: string;
  fr: string;
  prefix: string;
  flag: string | null;
};

export const countries: readonly CountryName[] = [
  { code: 'BE', number: 17, en: 'Belgium', fr: 'Belgique', prefix: '+32', flag: 'flags/be.png' },
  { code: 'BJ', number: 19, en: 'Benin', fr: 'Bénin', prefix: '+229', flag: 'flags/bj.png' },
  { code: 'BF', number: 27, en: 'Burkina Faso', fr: 'Burkina Faso', prefix: '+226', flag: 'flags/bf.png' },
  { code: 'CM', number: 30, en: 'Cameroon', fr: 'Cameroun', prefix: '+237', flag: 'flags/cm.png' },
  { code: 'CA', number: 31, en: 'Canada', fr: 'Canada', prefix: '+1', flag: 'flags/ca.png' },
  {
    code: 'CD',
    number: 39,
    en: 'Democratic Republic of the Congo',
    fr: 'République démocratique du Congo',
    prefix: '+243',
    flag: 'flags/cd.png',
  },
  { code: 'FR', number: 62, en: 'France', fr: 'France', prefix: '+33', flag: 'flags/fr.png' },
  { code: 'GA', number: 63, en: 'Gabon', fr: 'Gabon', prefix: '+241', flag: 'flags/ga.png' },
  { code: 'DE', number: 66, en: 'Germany', fr: 'Allemagne', prefix: '+49', flag: 'flags/de.png' },
  { code: 'GH', number: 67, en: 'Ghana', fr: 'Ghana', prefix: '+233', flag: 'flags/gh.png' },
  { code: 'GN', number: 71, en: 'Guinea', fr: 'Guinée', prefix: '+224', flag: 'flags/gn.png' },
  { code: 'IT', number: 84, en: 'Italy', fr: 'Italie', prefix: '+39', flag: 'flags/it.png' },
  { code: 'CI', number: 42, en: 'Ivory Coast', fr: 'Côte d’Ivoire', prefix: '+225', flag: 'flags/ci.png' },
  { code: 'LU', number: 101, en: 'Luxembourg', fr: 'Luxembourg', prefix: '+352', flag: null },
  { code: 'MG', number: 103, en: 'Madagascar', fr: 'Madagascar', prefix: '+261', flag: 'flags/mg.png' },
  { code: 'ML', number: 107, en: 'Mali', fr: 'Mali', prefix: '+223', flag: 'flags/ml.png' },
  { code: 'MA', number: 116, en: 'Morocco', fr: 'Maroc', prefix: '+212', flag: 'flags/ma.png' },
  { code: 'NL', number: 122, en: 'Netherlands', fr: 'Pays-Bas', prefix: '+31', flag: 'flags/nl.png' },
  { code: 'NE', number: 125, en: 'Niger', fr: 'Niger', prefix: '+227', flag: 'flags/ne.png' },
  { code: 'NG', number: 126, en: 'Nigeria', fr: 'Nigéria', prefix: '+234', flag: 'flags/ng.png' },
  { code: 'PL', number: 137, en: 'Poland', fr: 'Pologne', prefix: '+48', flag: 'flags/pl.png' },
  { code: 'PT', number: 138, en: 'Portugal', fr: 'Portugal', prefix: '+351', flag: 'flags/pt.png' },
  { code: 'SN', number: 151, en: 'Senegal', fr: 'Sénégal', prefix: '+221', flag: 'flags/sn.png' },
  { code: 'ES', number: 163, en: 'Spain', fr: 'Espagne', prefix: '+34', flag: 'flags/es.png' },
  { code: 'CH', number: 169, en: 'Switzerland', fr: 'Suisse', prefix: '+41', flag: 'flags/ch.png' },
  { code: 'TG', number: 176, en: 'Togo', fr: 'Togo', prefix: '+228', flag: 'flags/tg.png' },
  { code: 'GB', number: 186, en: 'United Kingdom', fr: 'Royaume-Uni', prefix: '+44', flag: 'flags/gb.png' },
  { code: 'US', number: 187, en: 'United States', fr: 'États-Unis', prefix: '+1', flag: 'flags/us.png' },
];
