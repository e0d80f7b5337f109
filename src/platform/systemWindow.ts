// Dialogs and pickers of the system lie over the app, which hears of no touch on them.

type Listener = (msAgo: number) => void;

let hear: Listener = () => {};

/** One listener, for the whole app. */
export function onSystemWindowGone(listener: Listener) {
  hear = listener;
}

/** Whoever opens one tells when it was answered or closed. */
export const reportSystemWindowClosed = (msAgo = 0) => hear(msAgo);

export const trackSystemWindow = <Answer>(answer: Promise<Answer>) => answer.finally(() => reportSystemWindowClosed());
