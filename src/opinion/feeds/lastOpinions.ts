import { queryOptions, useQuery } from '@tanstack/react-query';
import { isGoneOrForbidden } from '@/core/api/ApiFailure';
import { opinionKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { LastOpinionsPoll, NewestSeen, OpinionRecord } from '@/core/records/opinions';
import { storage } from '@/core/storage/storage';
import { fetchLastOpinionsAgora, fetchLastOpinionsHome, fetchLastOpinionsPublic } from './api';

// A feed's mark is the time of the newest opinion that it has shown. A poll counts what has come since.

const NONE: LastOpinionsPoll = { last_opinions: 0, users: [], opinions: [] };

const inWholeSeconds = (time: string): NewestSeen => time.slice(0, 19).replace('T', ' ');

const marks = { Home: storage.lastOpinionsSondCreatedAtHome, Recent: storage.lastOpinionsSondCreatedAtRecent };
export type MarkedFeed = keyof typeof marks;

/** The count follows the records: an opinion that is deleted or hidden leaves it as it leaves every list. */
export type Finding = Omit<LastOpinionsPoll, 'last_opinions'> & { unlisted: number };

const findingOf = ({ last_opinions, ...found }: LastOpinionsPoll): Finding => ({
  ...found,
  unlisted: last_opinions - found.opinions.length,
});

const counted = ({ unlisted, ...found }: Finding): LastOpinionsPoll => ({
  ...found,
  last_opinions: found.opinions.length + unlisted,
});

const poll = (name: Parameters<typeof opinionKeys.last>[0], ask: (signal: AbortSignal) => Promise<LastOpinionsPoll>) =>
  queryOptions({
    queryKey: opinionKeys.last(name),
    queryFn: ({ signal }) =>
      ask(signal)
        .catch((failure) => (isGoneOrForbidden(failure) ? NONE : Promise.reject(failure)))
        .then(findingOf),
  });

export const polls = {
  Home: poll('home', async (signal) => {
    const mark = marks.Home.get();
    return mark ? fetchLastOpinionsHome(mark, signal) : NONE;
  }),
  Recent: poll('recent', async (signal) => {
    const mark = marks.Recent.get();
    // Whoever has never opened "Récentes" hears of what comes from now on: "Pour toi" shows opinions of any age.
    if (mark === undefined) marks.Recent.set(inWholeSeconds(new Date().toISOString()));
    return mark ? fetchLastOpinionsPublic(mark, signal) : NONE;
  }),
  Agora: poll('agora', async (signal) => {
    const { ago_id, sond_created_at } = storage.lastOpinionsSondCreatedAtAgora.get() ?? {};
    if (!ago_id || !sond_created_at) return NONE;
    return { ...(await fetchLastOpinionsAgora(ago_id, sond_created_at, signal)), ago_id };
  }),
};
export type PollName = keyof typeof polls;

/** What a poll has last found. Only its own finding redraws the caller. */
export const useLastOpinionContext = (name: PollName): LastOpinionsPoll =>
  useQuery({ ...polls[name], enabled: false, select: counted }).data ?? NONE;

/** Of many, which are asked for less often, later ones may be there by now. */
export const isOutdated = (name: PollName) =>
  Date.now() - (queryClient.getQueryState(polls[name].queryKey)?.dataUpdatedAt ?? Infinity) > 90_000;

/** Hides the pill. A poll that is on its way counts from the old mark, and is dropped. */
export function resetLastOpinions(name: PollName) {
  const { queryKey } = polls[name];
  void queryClient.cancelQueries({ queryKey });
  queryClient.setQueryData(queryKey, findingOf(NONE));
}

const timeOf = (opinion?: OpinionRecord): NewestSeen | undefined =>
  opinion?.sond_created_at && inWholeSeconds(opinion.sond_created_at);

/** The count begins anew, from this opinion. Without one nothing is counted until the first page has come again. */
export function setNewestSeen(feed: MarkedFeed, newest?: OpinionRecord) {
  marks[feed].set(timeOf(newest) ?? '');
  resetLastOpinions(feed);
}

/** The same for an agora: only the one that was opened last is polled. */
export function setNewestSeenInAgora(ago_id: number, newest?: OpinionRecord) {
  storage.lastOpinionsSondCreatedAtAgora.set({ ago_id, sond_created_at: timeOf(newest) });
  resetLastOpinions('Agora');
}
