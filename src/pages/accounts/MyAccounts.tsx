import { StyleSheet, View } from 'react-native';
import { isUser } from '@/core/api/checks';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { fullName } from '@/core/people/person';
import type { AccountEntry } from '@/core/records/pages';
import { savedAccounts, useSavedAccounts } from '@/core/session/savedAccounts';
import { useSession } from '@/core/session/session';
import { color } from '@/core/theme/color';
import { radius, space, MIN_TOUCH_SIZE, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage, useText } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { AccountStrip, AccountTile } from './AccountStrip';
import { switchToSavedAccount } from './switching';

const idOf = ({ user }: AccountEntry) => user.user_id;
const renderItem = ({ item }: { item: AccountEntry }) => <AccountCard entry={item} />;

/** The accounts that the signed-in user has added on this phone. */
export function MyAccounts() {
  const text = useText();
  const { navigate } = useAppNavigation();
  const me = useSession((state) => state.user.user_id);
  const accounts = useSavedAccounts();
  return (
    <AccountStrip
      title={text('profilParam:myAccounts')}
      addLabel={text('profilParam:addAnAccount')}
      onAdd={() => navigate('AddAccount')}
      rows={accounts.filter(({ owner, user }) => owner === me && isUser(user) && user.user_id !== me)}
      idOf={idOf}
      renderItem={renderItem}
    />
  );
}

export function AccountCard({ entry }: { entry: AccountEntry }) {
  const text = useText();
  const inLanguage = useInLanguage();
  const { colors } = useTheme();
  const name = fullName(entry.user);

  const handleDeleteProfile = () =>
    showAlert('Confirmation', text('profilParam:areYouSureYouWantToRemoveThisAccount'), {
      closable: true,
      buttons: [
        { text: text('opinion:cancel'), style: 'cancel' },
        { text: text('opinionHeader:delete'), style: 'destructive', onPress: () => void savedAccounts.remove(entry) },
      ],
    });

  return (
    <AccountTile
      account={entry.user}
      label={`${text('profilParam:loginTo')} ${name}`}
      onPress={() => switchToSavedAccount(entry)}
    >
      <Touch
        aria-label={inLanguage(`Retirer ${name}`, `Remove ${name}`)}
        onPress={handleDeleteProfile}
        style={styles.remove}
      >
        <View style={[styles.badge, { backgroundColor: colors.danger, borderColor: colors.backgroundColor }]}>
          <Icon name="x" size={14} color={color.white} />
        </View>
      </Touch>
    </AccountTile>
  );
}

const BADGE = wp(24);

const styles = StyleSheet.create({
  remove: { position: 'absolute', top: 0, right: 0, width: MIN_TOUCH_SIZE, alignItems: 'flex-end' },
  badge: {
    width: BADGE,
    height: BADGE,
    margin: space.s,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: radius.round,
  },
});
