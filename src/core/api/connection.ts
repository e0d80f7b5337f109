// Detects outages that the phone never reports: no request gets an answer, and later one succeeds again. `Picture` then
// retries the pictures that could not be loaded.

/**
 * For this long after a failure, the listener is called again and again: Android takes two minutes to report that a
 * picture could not be loaded, and that picture must be retried too.
 */
const RECOVERY_MS = 150_000;
const MIN_INTERVAL_MS = 20_000;

let lostAt = -Infinity;
let requestFailedAt = -Infinity;
let reportedAt = -Infinity;
let listener: (requestFailedAt: number) => void = () => {};

export function noteRequestFailed() {
  requestFailedAt = Date.now();
  lostAt = requestFailedAt;
}

/** A picture could not be loaded. The connection may have been lost, but the file may also be broken. */
export function notePictureFailed() {
  lostAt = Date.now();
}

export function noteRequestSucceeded() {
  const now = Date.now();
  if (now - lostAt > RECOVERY_MS || now - reportedAt < MIN_INTERVAL_MS) return;
  reportedAt = now;
  listener(requestFailedAt);
}

/** Sets the one listener. It gets the time of the last failed request. */
export function onConnectionRestored(callback: typeof listener) {
  listener = callback;
}
