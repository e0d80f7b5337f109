import type { User } from '@/core/records/profile';
import { settings } from '@/platform/settings';

/** Whose code it is. */
export type CodeOwner = Pick<User, 'user_id' | 'user_surname' | 'user_name' | 'user_username'>;

/** What the code of a profile holds, as JSON. */
type ProfileQrPayload = CodeOwner & { link: string };

const linkWithin = (user_username: unknown) => `${settings.WEB_URL}/profiles/user/${user_username}`;

/** What is shared and copied. */
export const profileLink = ({ user_username }: Pick<CodeOwner, 'user_username'>) =>
  `${settings.WEB_APP_URL}/profile/${encodeURIComponent(user_username)}`;

/** The text in the code of a profile, which other phones read. */
export function profileCode({ user_id, user_surname, user_name, user_username }: CodeOwner): string {
  const link = linkWithin(user_username);
  const payload: ProfileQrPayload = { user_id, user_surname, user_name, user_username, link };
  return JSON.stringify(payload);
}

/** Whose profile a scanned text is the code of; undefined for any other text. */
export function readProfileCode(text: string): number | undefined {
  let code: Partial<Record<keyof ProfileQrPayload, unknown>> | null;
  try {
    code = JSON.parse(text);
  } catch {
    return undefined;
  }
  const { user_id, user_username, link } = code ?? {};
  const isWhole = Number.isSafeInteger(user_id) && Number(user_id) > 0;
  return isWhole && link === linkWithin(user_username) ? Number(user_id) : undefined;
}
