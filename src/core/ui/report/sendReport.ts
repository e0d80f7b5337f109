import { call } from '../../api/call';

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

export async function sendReport(body: ReportRequest): Promise<void> {
  await call(body.type === 'conversation' ? 'api/report-message' : 'api/report', { method: 'POST', body });
}
