/** In a browser, pickers and recorders leave no files. */
export async function sweepLeftovers(): Promise<void> {}
