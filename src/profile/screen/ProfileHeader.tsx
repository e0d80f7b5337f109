import { StyleSheet, View } from 'react-native';
import type { ProfileDetails } from '@/core/records/profile';
import { useSession } from '@/core/session/session';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import { ProfilePictures } from '../picture/ProfilePictures';
import { GiftButtons } from './GiftButtons';
import { ProfileInfo } from './ProfileInfo';
import { RelationButtons } from './RelationButtons';
import { StatCards } from './StatCards';

/** The part of a profile above its opinions. */
export function ProfileHeader({ profile, hasPinned }: { profile: ProfileDetails; hasPinned: boolean }) {
  const text = useText();
  const { quiet } = useTheme();
  const isOwn = useSession(({ user }) => user.user_id === profile.user_id);
  return (
    <View>
      <ProfilePictures profile={profile} />
      <View style={styles.below}>
        <ProfileInfo profile={profile} isOwn={isOwn} />
        {!isOwn && (
          <View style={styles.buttons}>
            <RelationButtons profile={profile} />
            <GiftButtons profile={profile} />
          </View>
        )}
        <StatCards profile={profile} isOwn={isOwn} />
        {hasPinned && (
          <View style={styles.pinned}>
            <Icon set="MaterialCommunityIcons" name="pin" size={16} color={quiet} />
            <Text weight="700" color={quiet}>
              {text('profil:pinnedOpinion')}
            </Text>
          </View>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  below: { paddingHorizontal: space.screenEdge, paddingTop: space.s, paddingBottom: space.l, gap: space.s },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.s },
  pinned: { flexDirection: 'row', alignItems: 'center', gap: space.xs, marginTop: space.s },
});
