import { isOffline } from '../../api/ApiFailure';
import { call } from '../../api/call';
import { retry } from '../../api/retry';

export type ReportRequest = {
  type: 'opinion' | 'comment' | 'conversation';
  /** Who reports; of a conversation, who is reported. */
  user_id: number;
  /** The opinion or the comment; 0 for a conversation. */
  post_id: number | string;
  /** Always 0. */
  com_id?: number;
  /** As the user has read them, in the order ticked, joined by commas. */
  reasons: string;
  info: string;
};

/** Nothing tells whether one has arrived, and twice it does no harm: where the line broke it leaves again. */
export async function sendReport(body: ReportRequest): Promise<void> {
  const path = body.type === 'conversation' ? 'api/report-message' : 'api/report';
  const unless = (failure: unknown) => !isOffline(failure);
  await retry(() => call(path, { method: 'POST', body }), { delaysMs: [2000], unless });
}
