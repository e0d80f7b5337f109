import { onPushReceived } from '@/platform/push';
import { linkedIds } from '../navigation/deepLinks';
import { reloadChanged, visibleIds } from '../navigation/reloadChanged';

/** Reloads the records that received pushes are about. */
export function followPushes(signal: AbortSignal) {
  const stop = onPushReceived((push) => {
    // The pushes without a link are about requests and invitations, maybe to the visible profile or agora.
    reloadChanged([push.url ? linkedIds(push) : { ...visibleIds(), sond_id: null }]);
  });
  signal.addEventListener('abort', stop);
}
