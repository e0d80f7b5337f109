import { StyleSheet, View } from 'react-native';
import { SondUser } from '@/core/people/SondUser';
import { useSession } from '@/core/session/session';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { SondCategroy } from '@/core/ui/SondCategroy';
import { useSelectedAgora } from './AudienceChoice';
import { useDraft } from './draftStore';

/** The signed-in user, and the agora that the opinion is for. */
export function Author() {
  const { quiet } = useTheme();
  const user = useSession((state) => state.user);
  const isForAgora = useDraft((draft) => draft.audienceChoice === 'Agora');
  const agora = useSelectedAgora();
  return (
    <View style={styles.row}>
      <View style={styles.person}>
        {/* In the session's user, the picture is part of the profile. */}
        <SondUser {...user} prof_picture={user.profile.prof_picture} />
      </View>
      {isForAgora && agora && (
        <View style={styles.agora}>
          <SondCategroy agora={agora} />
          <Icon name={agora.ago_private ? 'users' : 'globe'} size={16} color={quiet} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  // A long agora title wraps to its own line before it is truncated.
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space.s },
  person: { flexGrow: 1, flexBasis: '50%' },
  agora: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: space.xs },
});
