/** What left during a silence may fail so long after it: Android waits two minutes for a picture. */
const AFTERMATH_MS = 150_000;
const PAUSE_MS = 20_000;

let silentAt = -Infinity;
let requestFailedAt = -Infinity;
let toldAt = -Infinity;
let tell: (requestFailedAt: number) => void = () => {};

export const noteConnectionLost = () => void (silentAt = requestFailedAt = Date.now());

/** The connection may have been lost, but the picture may also be broken. */
export const notePictureFailed = () => void (silentAt = Date.now());

export function noteConnectionBack() {
  const now = Date.now();
  if (now - silentAt > AFTERMATH_MS || now - toldAt < PAUSE_MS) return;
  toldAt = now;
  tell(requestFailedAt);
}

/** Called when requests get through again, also where the phone thought itself connected all the while. */
export function onConnectionRestored(whom: typeof tell) {
  tell = whom;
}
