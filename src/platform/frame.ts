/** In a wide browser window the app runs in an iframe of a phone's size (`frame.web.ts`). Always false on a phone. */
export function showInFrame(): boolean {
  return false;
}
