import { newestCachedId } from '@/core/cache/newestCachedId';
import type { OpinionRecord } from '@/core/records/opinions';
import type { Story } from '@/core/records/stories';
import { session } from '@/core/session/session';
import { normalizeText } from '@/core/text/normalizeText';
import { loadLatest, loadOwnStories, loadScheduled } from './api';
import type { Job } from './outbox';
import type { StoryPayload } from './payloads';

// The same form sent twice is published twice, and no answer names what is new. So it is known by its looks, and by an
// id above all that were there before it left: no clock is trusted.

type Arrival = Pick<Job<object>, 'name' | 'loadBaseline' | 'cachedBaseline' | 'findSince'>;

function lookupBy<Row>(
  name: string,
  id: 'sond_id' | 'story_id',
  /** Without an id above which it matters: the newest. */
  load: (since?: number) => Promise<Row[]>,
  isAlike: (row: Row) => boolean,
): Arrival {
  const idOf = (row: Row) => (row as Record<typeof id, number>)[id];
  return {
    name,
    loadBaseline: async () => Math.max(0, ...(await load()).map(idOf)),
    cachedBaseline: () => newestCachedId(id),
    findSince: async (mark) =>
      (await load(Number(mark))).filter((row) => idOf(row) > Number(mark) && isAlike(row)).map(idOf),
  };
}

type Which = { ago_id: number; isShare?: boolean; isPlanned?: boolean };

/** Of a new opinion or a re-share, by its caption as it is sent. */
export function opinionLookup(caption: string, { ago_id, isShare = false, isPlanned = false }: Which): Arrival {
  const { user_id } = session.state().user;
  const words = normalizeText(caption);
  // In this order, since a scheduled one may go out meanwhile.
  const load = async (since?: number) => [
    ...(isPlanned ? await loadScheduled() : []),
    ...(await loadLatest(user_id, ago_id, since)),
  ];
  const arrival = lookupBy<OpinionRecord>(
    ['opinion', ago_id, isShare, isPlanned, words].join(' '),
    'sond_id',
    load,
    ({ sond_user, sond_group, sond_caption, sond_activity, shared_opinion_data }) =>
      sond_user === user_id &&
      Number(sond_group ?? 0) === ago_id &&
      normalizeText(sond_caption) === words &&
      !!shared_opinion_data === isShare &&
      (sond_activity === 'PLANNED_OPINION') === isPlanned &&
      !sond_activity?.startsWith('UPDATE'), // a picture that was published with these words
  );
  return isPlanned ? { ...arrival, cachedBaseline: () => undefined } : arrival; // no list shows those that wait for their time
}

export function storyLookup({ text, attachment }: StoryPayload): Arrival {
  const looksOf = (caption: string | null, kind: string | null | undefined) => `${kind} ${normalizeText(caption)}`;
  const looks = looksOf(text, attachment?.kind ?? null);
  return lookupBy<Story>(
    `story ${looks}`,
    'story_id',
    loadOwnStories,
    ({ caption_text, attach_type }) => looksOf(caption_text, attach_type) === looks,
  );
}
