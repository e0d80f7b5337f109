/** A browser has no such files. */
export async function sweepLeftovers(): Promise<void> {}
