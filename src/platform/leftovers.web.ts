/** A browser leaves none. */
export async function sweepLeftovers(): Promise<void> {}
