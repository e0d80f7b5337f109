import { fullName } from '@/core/people/person';
import { useSession } from '@/core/session/session';
import { color } from '@/core/theme/color';
import { useTheme } from '@/core/theme/theme';
import { useText } from '@/i18n/i18n';

/** Such as "Awa Koné - Solde". */
export function useWalletTitle() {
  const text = useText();
  return `${useSession(({ user }) => fullName(user))} - ${text('profil:balance')}`;
}

/** The colours of received and spent amounts. */
export function useMoneyColors() {
  const { byTheme, danger } = useTheme();
  return { gained: byTheme(color.success, '#5fd07c'), spent: byTheme('red', danger) };
}
