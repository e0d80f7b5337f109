import { newestHeard } from '@/core/cache/newestHeard';
import type { OpinionRecord } from '@/core/records/opinions';
import type { Story } from '@/core/records/stories';
import { session } from '@/core/session/session';
import { loadLatest, loadOwnStories, loadScheduled } from './api';
import type { Job } from './outbox';
import type { StoryPayload } from './payloads';

// The same form sent twice is published twice, and no answer names what is new. So it is known by its looks, and by an
// id above all that were there before it left: no clock is trusted.

type Arrival = Pick<Job<object>, 'name' | 'before' | 'known' | 'countSince'>;

function arrivalOf<Row>(
  name: string,
  id: 'sond_id' | 'story_id',
  loadNewest: () => Promise<Row[]>,
  loadSince: (id: number) => Promise<Row[]>,
  isAlike: (row: Row) => boolean,
): Arrival {
  const idOf = (row: Row) => (row as Record<typeof id, number>)[id];
  return {
    name,
    before: async () => Math.max(0, ...(await loadNewest()).map(idOf)),
    known: () => newestHeard(id),
    countSince: async (before) =>
      (await loadSince(Number(before))).filter((row) => idOf(row) > Number(before) && isAlike(row)).length,
  };
}

/** Forms and servers have their own ways with line ends and blanks. */
const wordsOf = (caption: string | null) => (caption ?? '').replace(/\s/g, '');

/** Of a new opinion or a re-share, by its caption as it is sent. */
export function opinionArrival(caption: string, ago_id: number, isShare = false): Arrival {
  const { user_id } = session.state().user;
  const words = wordsOf(caption);
  return arrivalOf<OpinionRecord>(
    [isShare ? 'share' : 'opinion', ago_id, words].join(' '),
    'sond_id',
    async () => (await Promise.all([loadScheduled(), loadLatest(user_id, ago_id)])).flat(),
    // In this order, since a scheduled one may go out meanwhile.
    async (since) => [...(await loadScheduled()), ...(await loadLatest(user_id, ago_id, since))],
    ({ sond_user, sond_group, sond_caption, sond_activity, shared_opinion_data }) =>
      sond_user === user_id &&
      Number(sond_group ?? 0) === ago_id &&
      wordsOf(sond_caption) === words &&
      !!shared_opinion_data === isShare &&
      !sond_activity?.startsWith('UPDATE'), // a picture that was published with these words
  );
}

/** An empty caption comes back as the text `null`. */
export function storyArrival({ text, attachment }: StoryPayload): Arrival {
  const looksOf = (caption: string | null, kind: string | null | undefined) => `${kind} ${wordsOf(caption) || 'null'}`;
  const looks = looksOf(text, attachment?.kind ?? null);
  return arrivalOf<Story>(
    `story ${looks}`,
    'story_id',
    loadOwnStories,
    loadOwnStories,
    ({ caption_text, attach_type }) => looksOf(caption_text, attach_type) === looks,
  );
}
