import type { CommentRecord, OpinionRecord, ReactionType } from '../records/opinions';
import { session } from '../session/session';

/** Records that have reactions. */
export type Reactable = OpinionRecord | CommentRecord;

/** In the order of the reaction bar. It also decides between reactions with the same count. */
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

/** The type as it is spelled in the names of counters and pictures. */
export const lowerCased = (type: ReactionType) => type.toLowerCase() as Lowercase<ReactionType>;

export function reactionCount(record: Reactable, type: ReactionType): number {
  const name = lowerCased(type);
  const count = 'com_id' in record ? record[`com_${name}_count`] : record[`sond_${name}_count`];
  return Math.max(0, Number(count) || 0);
}

/** The user's own reaction record. For comments, `soutiens` may also contain those of other users. */
export function ownReactionRecord(record: Reactable) {
  if (!('com_id' in record)) return record.soutiens?.[0];
  return record.soutiens?.find(({ sout_user }) => !sout_user || Number(sout_user) === session.state().user.user_id);
}

/** The user's own reaction, if the app knows its type. */
export const ownReaction = (record: Reactable) =>
  reactionTypes.find((type) => type === ownReactionRecord(record)?.sout_type);

/** The three most frequent reactions, or fewer. */
export const mostFrequent = (record: Reactable) =>
  reactionTypes
    .filter((type) => reactionCount(record, type) > 0)
    .sort((a, b) => reactionCount(record, b) - reactionCount(record, a))
    .slice(0, 3);
