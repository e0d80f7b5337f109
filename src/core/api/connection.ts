/** What left during a silence may fail so long after it: Android waits two minutes for a picture. */
const AFTERMATH_MS = 150_000;
const PAUSE_MS = 20_000;

let silentAt = -Infinity;
let toldAt = -Infinity;
let tell = () => {};

export const noteConnectionLost = () => void (silentAt = Date.now());

export function noteConnectionBack() {
  const now = Date.now();
  if (now - silentAt > AFTERMATH_MS || now - toldAt < PAUSE_MS) return;
  toldAt = now;
  tell();
}

/** Called when requests get through again, also where the phone thought itself connected all the while. */
export function onConnectionRestored(whom: typeof tell) {
  tell = whom;
}
