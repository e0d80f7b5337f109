import { ApiFailure } from '@/core/api/ApiFailure';
import { loadLatest, loadOwnStories, loadScheduled } from './api';
import { captionAsSent } from './opinionForms';
import type { OpinionPayload, StoryPayload } from './payloads';

/** Gives the ids of the own ones that look like the one to be published. */
type LoadAlike = (signal?: AbortSignal) => Promise<number[]>;

/** Forms and servers have their own ways with line ends and blanks. */
const wordsOf = (caption: string | null) => (caption ?? '').replace(/\s/g, '');

export function opinionsLike(
  user_id: number,
  { sond_caption, sond_group, publishingMoment }: OpinionPayload,
): LoadAlike {
  const words = wordsOf(captionAsSent(sond_caption));
  return async (signal) => {
    // In this order, since a scheduled one may go out meanwhile.
    const scheduled = publishingMoment ? await loadScheduled(signal) : [];
    return [...scheduled, ...(await loadLatest(user_id, sond_group, signal))]
      .filter((opinion) => opinion.sond_user === user_id && wordsOf(opinion.sond_caption) === words)
      .map(({ sond_id }) => sond_id);
  };
}

/** An empty caption comes back as the text `null`. */
export function storiesLike({ text, attachment }: StoryPayload): LoadAlike {
  const looks = (caption: string | null, kind: string | null | undefined) => `${kind} ${wordsOf(caption) || 'null'}`;
  const look = looks(text, attachment?.kind ?? null);
  return async (signal) =>
    (await loadOwnStories(signal))
      .filter((story) => looks(story.caption_text, story.attach_type) === look)
      .map(({ story_id }) => story_id);
}

/**
 * The same form sent twice is published twice, and no answer names what is new. So it is known by its looks: an own one
 * that has them and was not there before. No clock is trusted. Send only after `isReady`.
 */
export function watchArrival(loadAlike: LoadAlike) {
  const earlier = loadAlike().catch(() => null);
  return {
    isReady: earlier,
    async hasArrived(signal: AbortSignal) {
      const [before, now] = await Promise.all([earlier, loadAlike(signal)]);
      if (!before && now.length > 0) throw new ApiFailure('refused', 'It may be an earlier one that looks the same');
      return now.some((id) => !before?.includes(id));
    },
  };
}
