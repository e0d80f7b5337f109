const FLAGS = new Set([
  'user_verified',
  'user_gold',
  'user_show_last_seen',
  'user_email_notification',
  'user_active',
  'user_visible',
  'muters_friends',
  'sond_media_download',
  'can_user_vote',
  'is_bookmarked',
  'user_sond_muted',
  'sond_gifts_given',
  'sond_gold',
  'sond_pinned',
  'sond_sponsored',
  'can_user_view_shared_opinion',
  'ago_private',
  'com_modified',
  'com_mute',
  'forwarded',
  'notif_state',
  'notif_local_state',
]);

/**
 * The value of a field as the answer contains it. Flags are 0 and 1 in records with an even id, true and false in all
 * others, since the app has to accept both.
 */
export function flagAsSent(record: object, name: string, value: unknown): unknown {
  if (typeof value !== 'number' || !FLAGS.has(name)) return value;
  const [id] = Object.values(record) as unknown[]; // records start with their id
  return typeof id === 'number' && id % 2 === 0 ? value : value === 1;
}
