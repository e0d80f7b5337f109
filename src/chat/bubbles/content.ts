import { minutesAndSeconds } from '@/core/format/dates';
import type { ChatViewMessage } from '@/core/records/chat';
import { LINK } from '@/core/text/linkPatterns';

export type MessageFile = ChatViewMessage['attachments'][number];

/** A message or a caption without words travels as "null" or "undefined". */
export const messageWords = (text: string | null | undefined) =>
  !text || text === 'null' || text === 'undefined' ? '' : String(text);

/** What some versions write beside each voice note, in their user's language: its player says so already. */
export const isVoiceLabel = (text: string) => /^🔈 (?:Message vocal|Voice message)$/u.test(text);

export const linksOf = (text: string): string[] => text.match(LINK) ?? [];

/** The back end doesn't have it: there is nothing yet that could be forwarded. */
export const isLocalOnly = ({ status }: Pick<ChatViewMessage, 'status'>) => status === 'pending' || status === 'failed';

/** A message that an older app has stored may lack the list. */
export const filesOf = ({ attachments }: { attachments?: MessageFile[] | null }) => attachments ?? [];

/** The first file decides. */
export function messageKind([first]: MessageFile[]) {
  if (!first) return 'text';
  if (first.attach_type === 'audio') return 'voice';
  return first.attach_type === 'document' ? 'document' : 'media';
}

/** "1:05". Phones report a length in either unit: above 1000 it is in milliseconds, else in seconds. */
export function lengthLabel(duration: number | string | null | undefined): string | null {
  const told = Number(duration);
  return told > 0 ? minutesAndSeconds(Math.floor(told > 1000 ? told / 1000 : told)) : null;
}
