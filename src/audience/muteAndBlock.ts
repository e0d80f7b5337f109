import { serialQueue } from '@/async/serialQueue';
import { ApiFailure, isOutcomeUnknown } from '@/core/api/ApiFailure';
import { withShortTimeout } from '@/core/api/polling';
import { sendIdempotent } from '@/core/api/exactlyOnce';
import { audienceKeys, profileKeys, storiesListKeys } from '@/core/cache/keys';
import { markFeedsStale } from '@/core/cache/markFeedsStale';
import { queryClient } from '@/core/cache/queryClient';
import { removeOpinionsOf } from '@/core/cache/removeOpinion';
import { perSession } from '@/core/session/perSession';
import { changeRelation } from './changeRelation';
import { isBlocked, loadMuted } from './loadRelations';
import { removeFromOwnList } from './ownLists';

const isAmong = (people: { user_id: number }[], user_id: number) => people.some((row) => row.user_id === user_id);

export const mute = (user_id: number) =>
  sendIdempotent(
    () => changeRelation('POST', 'mute', user_id),
    async () => isAmong(await loadMuted(), user_id),
    { checkOnRefusal: true },
  )
    .then(() => removeOpinionsOf(user_id, false))
    .finally(markFeedsStale);

export const unmute = (user_id: number) =>
  sendIdempotent(
    () => changeRelation('POST', 'unmute', user_id),
    async () => !isAmong(await loadMuted(), user_id),
    { checkOnRefusal: true },
  )
    .then(() => removeFromOwnList('muted', user_id))
    .finally(markFeedsStale);

const blockChanges = perSession(serialQueue);
/** Nobody knows how these stand to the viewer since an answer was lost. */
const unknownBlocks = perSession(() => new Set<number>());

/**
 * The back end's one call turns a block over, whichever way it stands: so it is asked first, and only in turn. Where it
 * can't tell, it stands as the user sees it, and is asked once more afterwards.
 */
const setBlocked = (user_id: number, blocked: boolean, signal?: AbortSignal) =>
  blockChanges()(user_id, async () => {
    const unknown = unknownBlocks();
    const isSo = async () => (await isBlocked(user_id)) === blocked;
    const turnOver = () =>
      sendIdempotent(() => changeRelation('POST', 'blocked', user_id), isSo)
        .catch((failure: unknown) => {
          if (isOutcomeUnknown(failure)) unknown.add(user_id);
          throw failure;
        })
        .finally(markFeedsStale);
    const wasSo = await (unknown.has(user_id) ? isSo() : withShortTimeout(isSo()).catch(() => undefined));
    if (signal?.aborted) throw new ApiFailure('aborted', 'Called off');
    if (!wasSo) await turnOver();
    if (wasSo === undefined && !(await withShortTimeout(isSo()).catch(() => true))) await turnOver();
    unknown.delete(user_id);
    if (blocked) removeOpinionsOf(user_id, true);
    else removeFromOwnList('blocked', user_id);
    for (const queryKey of [profileKeys.buddiesYouKnow, audienceKeys.buddiesToKnow, storiesListKeys.Stories]) {
      void queryClient.invalidateQueries({ queryKey });
    }
  });

/** Never unblocks, however often it is called. Rejects when it has failed, or was called off before it left. */
export const block = (user_id: number, signal?: AbortSignal) => setBlocked(user_id, true, signal);

export const unblock = (user_id: number) => setBlocked(user_id, false);
