/*
 * Renders a button that passes presses to the caller, or nothing if the signed-in user wrote the
 * opinion.
 */
import { useSession } from '@/core/session/session';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';

/** The menu button, hidden for the author. */
export function SondMoreOptions({ sond_user, onPress }: { sond_user: number; onPress: () => void }) {
  const { quiet } = useTheme();
  // The comparison is strict, so sond_user must be a number: the string '7' would not match the id
  // 7.
  const isAuthor = useSession((state) => state.user.user_id === sond_user);
  return isAuthor ? null : (
    <IconButton name="more-vertical" size={16} color={quiet} label="Options" onPress={onPress} />
  );
}
