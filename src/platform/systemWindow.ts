// Dialogs and pickers of the system lie over the app, which hears of no touch on them.

let hear = () => {};

/** One listener, for the whole app. */
export function onSystemWindowGone(listener: () => void) {
  hear = listener;
}

/** Whoever opens one tells when it was answered or closed. */
export const systemWindowGone = () => hear();

export const fromSystemWindow = <Answer>(answer: Promise<Answer>) => answer.finally(systemWindowGone);
