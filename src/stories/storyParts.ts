import type { Story } from '@/core/records/stories';
import { isRemote } from '@/platform/isRemote';

/** Empty for none, which the back end calls `null`. */
export const captionOf = ({ caption_text }: Story): string => (caption_text === 'null' ? '' : (caption_text ?? ''));

/** The still of a video, if there is one. Some were published with the address that it had on their author's phone. */
export const thumbnailOf = ({ attach_thumbnail }: Story): string | null =>
  attach_thumbnail && isRemote(attach_thumbnail) ? attach_thumbnail : null;
