export function LastActivity(_: { user_last_activity?: string | null }) {
  return null;
}
