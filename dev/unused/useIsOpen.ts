import { useClock } from '@/core/format/clock';
import { toTimestamp } from '@/core/format/dates';

/** Whether a poll is still open. Re-renders once, when it closes. A poll without a valid end counts as closed. */
export function useIsOpen(sond_finished_at: string | null | undefined): boolean {
  const end = toTimestamp(sond_finished_at);
  return useClock((now) => now < end, end);
}
