import { focusManager } from '@tanstack/react-query';
import { onPushReceived } from '@/platform/push';
import { linkedIds } from '../navigation/deepLinks';
import { reloadChanged, visibleIds } from '../navigation/reloadChanged';

/** After a shorter absence nothing is reloaded, since new comments would move what the user is reading. */
const SHORT_ABSENCE_MS = 60_000;

/** Reloads the records that received pushes are about, and the visible record when the user returns to the app. */
export function followChanges(signal: AbortSignal) {
  const stopPushes = onPushReceived((push) => {
    // The pushes without a link are about requests and invitations, maybe to the visible profile or agora.
    reloadChanged([push.url ? linkedIds(push) : { ...visibleIds(), sond_id: null }]);
  });
  let leftAt = Infinity; // not yet
  const stopReturns = focusManager.subscribe((isFocused) => {
    if (!isFocused) leftAt = Date.now();
    // Not every change sends a push. For example, only its author learns of the votes in a poll.
    else if (Date.now() - leftAt > SHORT_ABSENCE_MS) reloadChanged([visibleIds()]);
  });
  signal.addEventListener('abort', stopPushes);
  signal.addEventListener('abort', stopReturns);
}
