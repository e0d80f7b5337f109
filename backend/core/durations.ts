import type { OpinionDuration } from '@/core/records/opinions';
import { DAY } from './Clock';

/** How long an opinion may stay open. */
export const DURATIONS: readonly (OpinionDuration & { ms: number })[] = [
  { duree_tag: 'ONE_DAY', duree_en: '1 Day', duree_fr: '1 Jour', ms: DAY },
  { duree_tag: 'THREE_DAYS', duree_en: '3 Days', duree_fr: '3 Jours', ms: 3 * DAY },
  { duree_tag: 'ONE_WEEK', duree_en: '7 Days', duree_fr: '7 Jours', ms: 7 * DAY },
  { duree_tag: 'ONE_MONTH', duree_en: '30 Days', duree_fr: '30 Jours', ms: 30 * DAY },
];
