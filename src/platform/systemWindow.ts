// The app receives no events for touches on the system's dialogs and pickers. `core/ui/doubleTapGuard.ts` needs to know
// when they close.

type Listener = (msAgo: number) => void;

let notify: Listener = () => {};

/** Sets the app's only listener. */
export function onSystemWindowGone(listener: Listener) {
  notify = listener;
}

/** Call it when a system window has closed. */
export const reportSystemWindowClosed = (msAgo = 0) => notify(msAgo);

export const trackSystemWindow = <Answer>(answer: Promise<Answer>) => answer.finally(() => reportSystemWindowClosed());
