import { call } from '@/core/api/call';
import { segment } from '@/core/api/segment';

/** Counts one view. Nobody waits for it, and one that is lost is not sent again. */
export function updateViewCount(sond_id: number): void {
  call(`api/opinions/${segment(sond_id)}/view`, { method: 'POST', body: {} }).catch(() => {});
}
