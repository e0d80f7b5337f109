import type { Story } from '@/core/records/stories';

/** The caption, or an empty text. The back end returns the text "null" for stories without a caption. */
export const captionOf = ({ caption_text }: Story): string => (caption_text === 'null' ? '' : (caption_text ?? ''));
