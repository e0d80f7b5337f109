import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { BlockDialog } from '@/audience/BlockDialog';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { fullName } from '@/core/people/person';
import { PersonName } from '@/core/people/PersonName';
import type { ProfileDetails } from '@/core/records/profile';
import { useSession } from '@/core/session/session';
import { textStyles } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { MenuButton } from '@/core/ui/MenuButton';
import { Report } from '@/core/ui/report/Report';
import { Return } from '@/core/ui/Return';
import { useInLanguage, useText } from '@/i18n/i18n';
import { shareProfile } from './shareProfile';

const MENU_ICON = { name: 'menu' } as const;
const MENU_SIZE = 32;

/** The top bar of a profile: the back button, the name and the menu. */
export function ProfileBar({ profile, onBack }: { profile: ProfileDetails; onBack: () => void }) {
  const { line } = useTheme();
  const isOwn = useSession(({ user }) => user.user_id === profile.user_id);
  return (
    <Return onPress={onBack} style={[styles.bar, { borderColor: line }]} rightContentWrapperStyle={styles.content}>
      <PersonName person={profile} style={styles.person} textStyle={styles.name} />
      {isOwn ? <SettingsButton /> : <OthersMenu profile={profile} />}
    </Return>
  );
}

/** The only way to the settings and the sign-out. So it is shown even if the user's own profile can't be loaded. */
export function SettingsButton() {
  const inLanguage = useInLanguage();
  const { navigate } = useAppNavigation();
  const { accent } = useTheme();
  return (
    <IconButton
      {...MENU_ICON}
      size={MENU_SIZE}
      color={accent}
      label={inLanguage('Paramètres', 'Settings')}
      onPress={() => navigate('ProfilParam')}
    />
  );
}

function OthersMenu({ profile }: { profile: ProfileDetails }) {
  const text = useText();
  const { accent } = useTheme();
  const [open, setOpen] = useState<'block' | 'report' | null>(null);
  const close = () => setOpen(null);
  const { user_id, user_surname, user_name, user_username } = profile;
  const name = fullName(profile);
  return (
    <>
      <MenuButton
        label="Options"
        icon={MENU_ICON}
        size={MENU_SIZE}
        color={accent}
        items={[
          { text: text('profil:shareProfile'), icon: { name: 'share-2' }, onPress: () => void shareProfile(profile) },
          {
            text: `${text('oneToOneProfil:block')} ${name}`,
            icon: { name: 'slash' },
            onPress: () => setOpen('block'),
          },
          {
            text: `${text('oneToOneProfil:report')} ${name}`,
            icon: { name: 'flag' },
            onPress: () => setOpen('report'),
          },
        ]}
      />
      <BlockDialog
        user_id={user_id}
        title={`${text('profil:delete')} ${user_username}\u00a0?`}
        open={open === 'block'}
        onClose={close}
        sourceFrom="Profil/block"
      />
      <Report
        type="conversation"
        user_id={user_id}
        // The title of the dialog contains a name only if `user_surname` is set.
        user_surname={user_surname || user_name}
        user_name={user_surname && user_name}
        reportModal={open === 'report'}
        setReportModal={close}
      />
    </>
  );
}

const styles = StyleSheet.create({
  bar: { minHeight: 50, borderBottomWidth: 1 },
  content: { flexDirection: 'row', alignSelf: 'stretch' },
  person: { flex: 1, justifyContent: 'center' },
  name: { fontSize: textStyles.lead.fontSize, lineHeight: textStyles.lead.lineHeight },
});
