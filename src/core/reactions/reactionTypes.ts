import type { CommentRecord, OpinionRecord, ReactionType } from '../records/opinions';
import { session } from '../session/session';

/** What can be reacted to. */
export type Reactable = OpinionRecord | CommentRecord;

/** The order of the bar, and of ties. */
export const reactionTypes: ReactionType[] = ['LIKE', 'LOVE', 'HAHA', 'WOW', 'SAD', 'ANGRY'];

/** In French and English. */
export const reactionNames: Record<ReactionType, [string, string]> = {
  LIKE: ["J'aime", 'Like'],
  LOVE: ["J'adore", 'Love'],
  HAHA: ['Haha', 'Haha'],
  WOW: ['Waouh', 'Wow'],
  SAD: ['Triste', 'Sad'],
  ANGRY: ['En colère', 'Angry'],
};

/** As counters and pictures spell it. */
export const lowerCased = (type: ReactionType) => type.toLowerCase() as Lowercase<ReactionType>;

/** A counter that is missing is 0. */
export function reactionCount(record: Reactable, type: ReactionType): number {
  const name = lowerCased(type);
  const count = 'com_id' in record ? record[`com_${name}_count`] : record[`sond_${name}_count`];
  return Math.max(0, Number(count) || 0);
}

/** The viewer's entry. A comment may carry those of others too. */
export function ownEntry(record: Reactable) {
  if (!('com_id' in record)) return record.soutiens?.[0];
  return record.soutiens?.find(({ sout_user }) => !sout_user || Number(sout_user) === session.state().user.user_id);
}

/** The viewer's, if it is one of the six. */
export const ownReaction = (record: Reactable) => reactionTypes.find((type) => type === ownEntry(record)?.sout_type);

/** Up to three, the most given first. */
export const mostGiven = (record: Reactable) =>
  reactionTypes
    .filter((type) => reactionCount(record, type) > 0)
    .sort((one, other) => reactionCount(record, other) - reactionCount(record, one))
    .slice(0, 3);
