import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { useSession } from '@/core/session/session';
import { radius, space, MIN_TOUCH_SIZE } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { Screen } from '@/core/ui/Screen';
import { Separator } from '@/core/ui/Separator';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import { EntryRow } from '@/pages/EntryRow';
import { Block, Intro, layout } from '../layout';

export function ProfilAccountInfo() {
  const text = useText();
  const { navigate } = useAppNavigation();
  const user = useSession((state) => state.user);
  return (
    <Screen title={text('profilParam:PersonalandAccountInformation')} scroll style={layout.page}>
      <Intro title={text('profilParam:profile')} text={text('profilParam:MettezJourVotreNomVosCoordonnées')} />
      <Block>
        <LabelledValue label={text('profilParam:lastname')} value={user.user_name} />
        <LabelledValue label={text('profilParam:firstname')} value={user.user_surname} />
        <LabelledValue label={text('profilParam:pseudonym')} value={user.user_username} />
        <LabelledValue
          label={text('profilParam:phone')}
          value={user.profile.prof_phone || text('profilParam:unavailable')}
        />
        <LabelledValue label="Email" value={user.profile.prof_email || user.user_email} />
        <Button text={text('profilParam:editYourProfile')} onPress={() => navigate('ProfilEdit')} style={styles.edit} />
      </Block>
      <View style={layout.last}>
        <Separator />
        <EntryRow
          icon={{ name: 'trash-2' }}
          title={text('profilParam:deleteAccount')}
          description={text('profilParam:envoyeUneDemandedeSuppression')}
          onPress={() => navigate('ProfilDeletionType')}
        />
      </View>
    </Screen>
  );
}

function LabelledValue({ label, value }: { label: string; value: string | undefined }) {
  const { quiet, line, fill } = useTheme();
  return (
    <View accessible style={styles.labelledValue}>
      <Text weight="700">{label}</Text>
      <View style={[styles.box, { backgroundColor: fill, borderColor: line }]}>
        <Text color={quiet} numberOfLines={1}>
          {value}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  labelledValue: { gap: space.xs },
  box: {
    minHeight: MIN_TOUCH_SIZE,
    justifyContent: 'center',
    paddingHorizontal: space.m,
    borderWidth: 1,
    borderRadius: radius.control,
  },
  edit: { width: 'auto', minWidth: '50%', alignSelf: 'center' },
});
