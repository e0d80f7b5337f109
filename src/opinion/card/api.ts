import { call, type CallOptions } from '@/core/api/call';
import { segment } from '@/core/api/segment';

const pathOf = (sond_id: number) => `api/opinions/${segment(sond_id)}`;
const post = (action: string, options?: CallOptions) => (sond_id: number) =>
  call(`${pathOf(sond_id)}/${action}`, { method: 'POST', ...options });

export const sendDeletion = (sond_id: number) => call(pathOf(sond_id), { method: 'DELETE' });
export const addBookmark = post('bookmark', { withoutSuccessFlag: true });
export const removeBookmark = (sond_id: number) => call(`${pathOf(sond_id)}/remove_bookmark`, { method: 'DELETE' });
export const pin = post('pinn');
export const unpin = post('unpinn');
export const muteOpinion = post('mute');
export const unMuteOpinion = post('unMute');
