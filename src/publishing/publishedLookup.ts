import { newestCachedId } from '@/core/cache/newestCachedId';
import type { OpinionRecord } from '@/core/records/opinions';
import type { Story } from '@/core/records/stories';
import { session } from '@/core/session/session';
import { normalizeText } from '@/core/text/normalizeText';
import { loadLatest, loadOwnStories, loadScheduled } from './api';
import type { OutboxJob } from './outbox';
import type { StoryPayload } from './payloads';

// The API has no idempotency key and returns no id. So a published item is recognised by its content, and by an id
// above the baseline. Times are not compared, since the phone's clock may be wrong.

type Lookup = Pick<OutboxJob<object>, 'name' | 'loadBaseline' | 'cachedBaseline' | 'findSince'>;

type Search<Row> = {
  /** Contains everything that `matches` compares: items with the same name can't be distinguished. */
  name: string;
  id: 'sond_id' | 'story_id';
  /** Loads the newest rows. With `since`, all rows above this id, and maybe older ones. */
  load: (since?: number) => Promise<Row[]>;
  matches: (row: Row) => boolean;
};

function lookupBy<Row>({ name, id, load, matches }: Search<Row>): Lookup {
  const idOf = (row: Row) => (row as Record<typeof id, number>)[id];
  return {
    name,
    loadBaseline: async () => Math.max(0, ...(await load()).map(idOf)),
    cachedBaseline: () => newestCachedId(id),
    async findSince(baseline) {
      const since = Number(baseline);
      const rows = await load(since);
      return rows.filter((row) => idOf(row) > since && matches(row)).map(idOf);
    },
  };
}

type OpinionKind = { ago_id: number; isShare?: boolean; isPlanned?: boolean };

/** For a new opinion or a re-share. `caption` is the text as it is sent. */
export function opinionLookup(caption: string, { ago_id, isShare = false, isPlanned = false }: OpinionKind): Lookup {
  const { user_id } = session.state().user;
  const text = normalizeText(caption);
  // In this order, since a scheduled opinion may be published between the two requests.
  const load = async (since?: number) => [
    ...(isPlanned ? await loadScheduled() : []),
    ...(await loadLatest(user_id, ago_id, since)),
  ];
  const lookup = lookupBy<OpinionRecord>({
    name: ['opinion', ago_id, isShare, isPlanned, text].join(' '),
    id: 'sond_id',
    load,
    matches: ({ sond_user, sond_group, sond_caption, sond_activity, shared_opinion_data }) =>
      sond_user === user_id &&
      Number(sond_group ?? 0) === ago_id &&
      normalizeText(sond_caption) === text &&
      !!shared_opinion_data === isShare &&
      (sond_activity === 'PLANNED_OPINION') === isPlanned &&
      !sond_activity?.startsWith('UPDATE'), // a new profile picture with the same text is another opinion
  });
  // Scheduled opinions are in no cached list.
  return isPlanned ? { ...lookup, cachedBaseline: () => undefined } : lookup;
}

export function storyLookup({ text, attachment }: StoryPayload): Lookup {
  const contentKey = (caption: string | null, kind: string | null | undefined) => `${kind} ${normalizeText(caption)}`;
  const key = contentKey(text, attachment?.kind ?? null);
  return lookupBy<Story>({
    name: `story ${key}`,
    id: 'story_id',
    load: loadOwnStories,
    matches: ({ caption_text, attach_type }) => contentKey(caption_text, attach_type) === key,
  });
}
