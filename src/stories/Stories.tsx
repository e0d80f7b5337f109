/** The tray of stories above Home's first opinion. */
export function Stories() {
  return null;
}
