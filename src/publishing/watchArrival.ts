import { ApiFailure } from '@/core/api/ApiFailure';
import { loadLatest, loadScheduled } from './api';
import { captionAsSent } from './opinionForms';
import type { OpinionPayload } from './payloads';

/** Forms and servers have their own ways with line ends and blanks. */
const wordsOf = (caption: string | null) => (caption ?? '').replace(/\s/g, '');

/**
 * The same form sent twice makes two opinions, and no answer names the new one. So it is known by its words: an own
 * opinion that has them and was not there before. No clock is trusted. Send only after `isReady`.
 */
export function watchArrival(user_id: number, { sond_caption, sond_group, publishingMoment }: OpinionPayload) {
  const words = wordsOf(captionAsSent(sond_caption));

  async function loadAlike(signal?: AbortSignal) {
    // In this order, since a scheduled one may go out meanwhile.
    const scheduled = publishingMoment ? await loadScheduled(signal) : [];
    return [...scheduled, ...(await loadLatest(user_id, sond_group, signal))]
      .filter((opinion) => opinion.sond_user === user_id && wordsOf(opinion.sond_caption) === words)
      .map(({ sond_id }) => sond_id);
  }

  const earlier = loadAlike().catch(() => null);
  return {
    isReady: earlier,
    async hasArrived(signal: AbortSignal) {
      const [before, now] = await Promise.all([earlier, loadAlike(signal)]);
      if (!before && now.length > 0) throw new ApiFailure('refused', 'It may be an earlier one with the same words');
      return now.some((sond_id) => !before?.includes(sond_id));
    },
  };
}
