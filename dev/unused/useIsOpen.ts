import { useClock } from '@/core/format/clock';
import { toTimestamp } from '@/core/format/dates';

/** Whether a poll is still open: the caller is redrawn once, when it closes. Without a readable end it is closed. */
export function useIsOpen(sond_finished_at: string | null | undefined): boolean {
  const end = toTimestamp(sond_finished_at);
  return useClock((now) => now < end, end);
}
