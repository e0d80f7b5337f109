/**
 * A request sent during an outage may fail this long after the outage has ended: Android waits two minutes for a
 * picture.
 */
const RECOVERY_MS = 150_000;
const MIN_INTERVAL_MS = 20_000;

let lostAt = -Infinity;
let requestFailedAt = -Infinity;
let reportedAt = -Infinity;
let listener: (requestFailedAt: number) => void = () => {};

export const noteConnectionLost = () => void (lostAt = requestFailedAt = Date.now());

/** A picture could not be loaded. The connection may have been lost, but the file may also be broken. */
export const notePictureFailed = () => void (lostAt = Date.now());

export function noteConnectionBack() {
  const now = Date.now();
  if (now - lostAt > RECOVERY_MS || now - reportedAt < MIN_INTERVAL_MS) return;
  reportedAt = now;
  listener(requestFailedAt);
}

/** Sets the one listener. It is called when requests succeed again, even if the phone never reported an outage. */
export function onConnectionRestored(callback: typeof listener) {
  listener = callback;
}
