/** A browser's page may show itself in a frame; true when it does, and then the app runs in there. A phone has none. */
export function showInFrame(): boolean {
  return false;
}
