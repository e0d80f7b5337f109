/** An error may pass through several catches, and is printed by the first. */
const printed = new WeakSet<Error>();

/** In development, prints an error that is caught without being handled. */
export function logCaught(error: unknown): undefined {
  if (!__DEV__) return;
  if (error instanceof Error) {
    if (printed.has(error)) return;
    printed.add(error);
  }
  console.error(error);
}

/**
 * For a `catch` that expects failures of the network or of the phone. In development, prints only errors that the
 * JavaScript engine has thrown, since they are bugs:
 *
 *     refreshUser().catch(logBug);
 */
export function logBug(error: unknown): undefined {
  if (__DEV__ && [TypeError, ReferenceError, RangeError].some((Bug) => error instanceof Bug)) logCaught(error);
}
