import { isOffline } from '../../api/ApiFailure';
import { call } from '../../api/call';
import { retry } from '../../api/retry';

export type ReportRequest = {
  type: 'opinion' | 'comment' | 'conversation';
  /** The user who reports. For a conversation, the user who is reported. */
  user_id: number;
  /** The id of the opinion or comment, or 0 for a conversation. */
  post_id: number | string;
  /** Always 0. */
  com_id?: number;
  /** The texts of the reasons in the user's language, in the order of selection, joined by commas. */
  reasons: string;
  info: string;
};

/** Retries once if the connection was lost. The first request may have arrived, but a duplicate report does no harm. */
export async function sendReport(body: ReportRequest): Promise<void> {
  const path = body.type === 'conversation' ? 'api/report-message' : 'api/report';
  await retry(() => call(path, { method: 'POST', body }), { delaysMs: [2000], retryIf: isOffline });
}
