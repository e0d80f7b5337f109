import type { OpinionDuration } from '../../records/opinions';

export type DurationTag = OpinionDuration['duree_tag'];

/** The default duration. */
export const THREE_DAYS: OpinionDuration = { duree_tag: 'THREE_DAYS', duree_en: '3 Days', duree_fr: '3 Jours' };

const ONE_WEEK: OpinionDuration = { duree_tag: 'ONE_WEEK', duree_en: '7 Days', duree_fr: '7 Jours' };

/**
 * The durations that the server offers. Its "ONE_WEEK" is replaced by our own "7 days", which is always the last
 * choice.
 */
export const offeredDurations = (stored: OpinionDuration[] = []) => [
  ...stored.filter(
    ({ duree_tag, duree_en, duree_fr }) => duree_tag && duree_en && duree_fr && duree_tag !== 'ONE_WEEK',
  ),
  ONE_WEEK,
];
