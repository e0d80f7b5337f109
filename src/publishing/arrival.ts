import type { OpinionRecord } from '@/core/records/opinions';
import type { Story } from '@/core/records/stories';
import { session } from '@/core/session/session';
import { loadLatest, loadOwnStories, loadScheduled } from './api';
import type { Job } from './outbox';
import type { StoryPayload } from './payloads';

// The same form sent twice is published twice, and no answer names what is new. So it is known by its looks, and by an
// id above all that were there before it left: no clock is trusted.

type Arrival = Pick<Job<object>, 'line' | 'before' | 'hasArrived'>;

function arrivalOf<Row>(
  line: string,
  load: (signal: AbortSignal, since?: number) => Promise<Row[]>,
  idOf: (row: Row) => number,
  isAlike: (row: Row) => boolean,
): Arrival {
  return {
    line,
    before: async (signal) => Math.max(0, ...(await load(signal)).map(idOf)),
    hasArrived: async (before, signal) =>
      (await load(signal, Number(before))).some((row) => idOf(row) > Number(before) && isAlike(row)),
  };
}

/** Forms and servers have their own ways with line ends and blanks. */
const wordsOf = (caption: string | null) => (caption ?? '').replace(/\s/g, '');

/** Of a new opinion or a re-share, by its caption as it is sent. */
export function opinionArrival(caption: string, ago_id: number, isShare = false): Arrival {
  const { user_id } = session.state().user;
  const words = wordsOf(caption);
  return arrivalOf<OpinionRecord>(
    `opinion ${words}`,
    // In this order, since a scheduled one may go out meanwhile.
    async (signal, since) => [...(await loadScheduled(signal)), ...(await loadLatest(user_id, ago_id, since, signal))],
    ({ sond_id }) => sond_id,
    ({ sond_user, sond_caption, sond_activity, shared_opinion_data }) =>
      sond_user === user_id &&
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
    loadOwnStories,
    ({ story_id }) => story_id,
    ({ caption_text, attach_type }) => looksOf(caption_text, attach_type) === looks,
  );
}
