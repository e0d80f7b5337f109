import { logBug } from '@/async/logBug';
import { call } from '@/core/api/call';
import { sendIdempotent } from '@/core/api/exactlyOnce';
import { refreshUser } from '@/core/session/refreshUser';
import { useSession } from '@/core/session/session';
import { useTheme } from '@/core/theme/theme';
import { MenuButton } from '@/core/ui/MenuButton';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { useText } from '@/i18n/i18n';

export async function changeLastSeenStatus(user_show_last_seen: boolean) {
  await sendIdempotent(
    () => call('api/user/update-show-last-seen', { method: 'POST', body: { user_show_last_seen } }),
    async () => !!(await refreshUser()).user_show_last_seen === user_show_last_seen,
  );
  // The menu shows the session's value. The setting is saved even if this fails.
  await refreshUser().catch(logBug);
}

/** Lets the user show or hide the time of their last activity. */
export function LastSeenMenu() {
  const text = useText();
  const { accent } = useTheme();
  const isShared = useSession((state) => !!state.user.user_show_last_seen);
  const item = {
    text: text(isShared ? 'oneToOneMessage:hideYourLastSeen' : 'oneToOneMessage:shareYourLastSeen'),
    icon: { name: 'clock' },
    onPress: () => void changeLastSeenStatus(!isShared).catch(showDefaultFailure),
  } as const;
  return <MenuButton label="Menu" icon={{ name: 'menu' }} color={accent} size={32} items={[item]} />;
}
