import type { Story } from '@/core/records/stories';
import { isRemote } from '@/platform/isRemote';

/** The caption, or an empty text. The back end returns the text "null" for stories without a caption. */
export const captionOf = ({ caption_text }: Story): string => (caption_text === 'null' ? '' : (caption_text ?? ''));

/** The thumbnail of a video. Ignores paths on the author's phone, which some stories contain. */
export const thumbnailOf = ({ attach_thumbnail }: Story): string | null =>
  attach_thumbnail && isRemote(attach_thumbnail) ? attach_thumbnail : null;
