import { call } from '../api/call';
import { segment } from '../api/segment';
import { changeComment, changeOpinion } from '../cache/optimistic';
import type { OptimisticChange } from '../cache/optimisticUpdater';
import type { Reaction, ReactionType } from '../records/opinions';
import { session } from '../session/session';
import { lowerCased, ownReactionRecord, ownReaction, type Reactable, reactionCount } from './reactionTypes';

const subjectOf = (record: Reactable) =>
  'com_id' in record
    ? { sout_opinion: Number(record.com_sond), sout_comment: record.com_id }
    : { sout_opinion: record.sond_id, sout_comment: 0 };

function withCount<Row extends Reactable>(row: Row, type: ReactionType | undefined, by: 1 | -1): Row {
  const soutiens_count = Math.max(0, (Number(row.soutiens_count) || 0) + by);
  if (!type) return { ...row, soutiens_count };
  const counter = `${'com_id' in row ? 'com' : 'sond'}_${lowerCased(type)}_count`;
  return { ...row, soutiens_count, [counter]: Math.max(0, reactionCount(row, type) + by) };
}

const withoutReaction = <Row extends Reactable>(row: Row): Row =>
  ownReactionRecord(row) ? { ...withCount(row, ownReaction(row), -1), soutiens: [] } : row;

function setReaction<Row extends Reactable>(record: Row, sout_type: ReactionType): OptimisticChange<Row> {
  const { sout_opinion, sout_comment } = subjectOf(record);
  const body = { sout_opinion, sout_type, sout_comment };
  const now = new Date();
  const pending: Reaction = {
    ...body,
    sout_id: now.getTime(), // until the server's answer contains the real one
    sout_user: session.state().user.user_id,
    sout_story: null,
    sout_created: now.toISOString(),
    sout_updated: now.toISOString(),
  };
  return {
    // If the record already has this reaction, the counters stay as they are. The record may be outdated, so the request
    // is sent nevertheless: returning `row` itself would prevent that.
    optimisticUpdate: (row) =>
      ownReaction(row) === sout_type
        ? { ...row }
        : { ...withCount(withoutReaction(row), sout_type, 1), soutiens: [pending] },
    send: () => call('api/soutiens/v2/store', { method: 'POST', body }),
  };
}

const removeReaction = <Row extends Reactable>(): OptimisticChange<Row> => ({
  optimisticUpdate: withoutReaction,
  needsServerIds: true,
  send: (row) => call(`api/soutiens/${segment(ownReactionRecord(row)!.sout_id)}`, { method: 'DELETE' }),
});

/** The optimistic update and the request of a reaction, for callers that combine it with another change. */
export const reactionChange = <Row extends Reactable>(
  record: Row,
  type: ReactionType | null,
): OptimisticChange<Row> => ({
  dedupeKey: 'reaction',
  ...(type ? setReaction(record, type) : removeReaction<Row>()),
});

/** Sets the user's reaction to an opinion or a comment. Null removes it. */
export const react = (record: Reactable, type: ReactionType | null) =>
  'com_id' in record
    ? changeComment(record, reactionChange(record, type))
    : changeOpinion(record, reactionChange(record, type));

/** Removes the user's reaction of any type. If there is none, adds a like. */
export const toggleReaction = (record: Reactable) => react(record, ownReactionRecord(record) ? null : 'LIKE');
