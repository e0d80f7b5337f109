const DOUBLE_TAP_MS = 400;

let changedAt = -DOUBLE_TAP_MS;

/** The press began on what a change has moved away since, and must do nothing. */
export const isSecondTap = () => performance.now() - changedAt < DOUBLE_TAP_MS;

/**
 * For a press that puts something else under the finger: another offer, the next row, a way on. The second half of a
 * double tap starts nothing. Where `act` gives nothing back, nothing has changed.
 */
export function startChange<Running>(act: (() => Running) | undefined): Running | undefined {
  if (isSecondTap()) return undefined;
  const running = act?.();
  if (running) changedAt = performance.now();
  return running;
}
