import dayjs from 'dayjs';
import type { OpinionRecord } from '../records/opinions';
import { newestFirst } from './feedSlice';
import { persisted } from './persisted';

const { dispatch } = persisted;

const feedKeys = { Home: 'HOME', Random: 'RANDOM', Recent: 'RECENT', Viral: 'VIRAL', Agora: 'AGORA' } as const;
export type FeedName = keyof typeof feedKeys;

/** The opinions whose poll is still open. Home also keeps sponsored opinions. */
function openOpinions(feed: FeedName) {
  const open = persisted
    .state()
    [`Reducer${feed}`].data.filter(
      ({ sond_finished_at, sond_sponsored }) =>
        dayjs(sond_finished_at).isAfter(dayjs()) || (feed === 'Home' && !!sond_sponsored),
    );
  return feed === 'Random' || feed === 'Viral' ? open : newestFirst(open);
}

/** The actions of all feeds. The first parameter selects the feed. */
export const feedActions = {
  LOAD_OPINIONS(feed: FeedName) {
    const open = openOpinions(feed);
    dispatch({ type: `REFRESH_${feedKeys[feed]}_DATA`, payload: open });
    dispatch({ type: `CLEAR_${feedKeys[feed]}_OPINIONS` });
    dispatch({ type: `REFRESH_${feedKeys[feed]}_OPINIONS`, payload: open });
  },
  VERIFIED_ACTIVE_OPINIONS(feed: FeedName) {
    if (persisted.state()[`Reducer${feed}`].data.length === 0) return;
    dispatch({ type: `REFRESH_${feedKeys[feed]}_DATA`, payload: openOpinions(feed) });
  },
  REFRESH_OPINIONS(feed: FeedName, opinions: OpinionRecord[]) {
    if (feed === 'Random') dispatch({ type: 'REFRESH_RANDOM_DATA', payload: opinions });
    else dispatch({ type: `ADD_${feedKeys[feed]}_DATA`, payload: opinions });
    dispatch({ type: `CLEAR_${feedKeys[feed]}_OPINIONS` });
    dispatch({ type: `REFRESH_${feedKeys[feed]}_OPINIONS`, payload: opinions });
  },
  ADD_OPINIONS(feed: FeedName, opinions: OpinionRecord[]) {
    dispatch({ type: `ADD_${feedKeys[feed]}_DATA`, payload: opinions });
    dispatch({ type: `ADD_${feedKeys[feed]}_OPINIONS`, payload: opinions });
  },
  UPDATE_OPINION(feed: FeedName, opinion: OpinionRecord) {
    dispatch({ type: `UPDATE_${feedKeys[feed]}_DATA`, payload: opinion });
    dispatch({ type: `UPDATE_${feedKeys[feed]}_OPINION`, payload: opinion });
  },
  UPDATE_VIEW_OPINION(feed: FeedName, part: Partial<OpinionRecord>) {
    dispatch({ type: `UPDATE_VIEW_OPINION_${feedKeys[feed]}`, payload: part });
    dispatch({ type: `UPDATE_VIEW_OPINION_${feedKeys[feed]}_DATA`, payload: part });
  },
  MUTED_USER(feed: FeedName, user_id: number) {
    dispatch({ type: `MUTED_USER_${feedKeys[feed]}_DATA`, payload: user_id });
    dispatch({ type: `MUTED_USER_${feedKeys[feed]}_OPINION`, payload: user_id });
  },
  DELETE_OPINION(feed: FeedName, opinion: OpinionRecord) {
    dispatch({ type: `DELETE_${feedKeys[feed]}_DATA`, payload: opinion });
    dispatch({ type: `DELETE_${feedKeys[feed]}_OPINION`, payload: opinion });
  },
  UPDATE_VOTE_OPINION(feed: FeedName, sond_id: number) {
    dispatch({ type: `UPDATE_VOTE_${feedKeys[feed]}_DATA`, payload: sond_id });
    dispatch({ type: `UPDATE_VOTE_${feedKeys[feed]}_OPINION`, payload: sond_id });
  },
  /** Random and Viral don't store the date of their newest opinion. */
  UPDATE_SOND_CREATED(feed: FeedName, last_sond_created: unknown) {
    if (feed === 'Random' || feed === 'Viral') return;
    dispatch({ type: `UPDATE_SOND_CREATED_${feedKeys[feed]}`, payload: last_sond_created });
  },
  CLEAR_OPINIONS(feed: FeedName) {
    dispatch({ type: `CLEAR_${feedKeys[feed]}_DATA` });
    dispatch({ type: `CLEAR_${feedKeys[feed]}_OPINIONS` });
  },
};

/** Together with CLEAR_STORAGE, empties all slices except the saved accounts and the members of the last agora. */
export function LOGOUT() {
  dispatch({ type: 'CLEAR_NOTIFICATIONS' });
  dispatch({ type: 'CLEAR_CONVERSATIONS' });
  dispatch({ type: 'CLEAR_PEOPLE_MATCH' });
  dispatch({ type: 'CLEAR_PAGES' });
  for (const feed of Object.keys(feedKeys) as FeedName[]) feedActions.CLEAR_OPINIONS(feed);
}

export const CLEAR_STORAGE = () => dispatch({ type: 'CLEAR_ALL' });
