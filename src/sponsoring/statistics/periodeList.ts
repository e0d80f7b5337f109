import type { Periodicity } from '@/core/records/sponsoring';

/** The periods in the order of the dropdown. `format`: the dates below a chart. */
export const periodeList: Record<Periodicity, { label_fr: string; label_en: string; format: string }> = {
  ALL_TIME: { label_fr: 'Depuis le debut', label_en: 'All time', format: 'MMM YYYY' },
  DAY: { label_fr: '1 Jour', label_en: '1 Day', format: 'DD MMM HH:mm' },
  WEEK: { label_fr: '1 Semaine', label_en: '1 Week', format: 'DD MMM YYYY' },
  MONTH: { label_fr: '1 Mois', label_en: '1 Month', format: 'DD MMM YYYY' },
  YEAR: { label_fr: '1 Année', label_en: '1 Year', format: 'MMM YYYY' },
};
