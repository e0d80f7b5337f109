import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { Avatar } from '@/core/people/Avatar';
import { Badge } from '@/core/people/Badge';
import { Circle } from '@/core/people/Circle';
import { GoldIcon } from '@/core/people/GoldIcon';
import { fullName } from '@/core/people/person';
import { NEW_STORIES_COLOR, usePersonStories } from '@/core/people/personStories';
import { VerifiedIcon } from '@/core/people/VerifiedIcon';
import type { ProfileDetails } from '@/core/records/profile';
import { color } from '@/core/theme/color';
import { overhang, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { CameraButton } from '@/core/ui/CameraButton';
import { Icon } from '@/core/ui/Icon';
import { MenuItem } from '@/core/ui/MenuItem';
import { Separator } from '@/core/ui/Separator';
import { Sheet } from '@/core/ui/Sheet';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';

type Props = {
  profile: ProfileDetails;
  /** Opens the full picture. */
  onShow: () => void;
  /** Only on the signed-in user's own profile. */
  onEdit?: () => void;
};

/** The user's picture, names and badges. A green ring around the picture shows that there are unseen stories. */
export function ProfilPicture({ profile, onShow, onEdit }: Props) {
  const inLanguage = useInLanguage();
  const { colors, accent } = useTheme();
  const [isMenuOpen, setMenuOpen] = useState(false);
  const stories = usePersonStories(profile.user_id);
  const hasNewStories = stories.state === 'unseen';
  const closeMenu = () => setMenuOpen(false);

  return (
    <View style={styles.row}>
      <View>
        <Circle
          label={
            hasNewStories
              ? inLanguage('Photo de profil, nouveau status', 'Profile picture, new status')
              : inLanguage('Photo de profil', 'Profile picture')
          }
          onPress={hasNewStories ? () => setMenuOpen(true) : onShow}
          style={[styles.frame, hasNewStories ? styles.ring : { borderColor: colors.backgroundColor }]}
        >
          <Avatar person={profile} />
        </Circle>
        {onEdit && (
          <CameraButton
            label={inLanguage('Modifier la photo de profil', 'Edit the profile picture')}
            onPress={onEdit}
            style={styles.camera}
          />
        )}
      </View>
      <View style={styles.names}>
        <View style={styles.line}>
          <Text role="heading" type="heading" numberOfLines={1} style={styles.name}>
            {fullName(profile)}
          </Text>
          {!!profile.user_verified && <VerifiedIcon customStyles={styles.verified} />}
          {!!profile.user_gold && <GoldIcon style={styles.gold} />}
        </View>
        <View style={styles.line}>
          <Text selectable color={accent} numberOfLines={1} style={styles.name}>
            @{profile.user_username}
          </Text>
          <ClipsButton profile={profile} />
        </View>
        <Badge user={profile} />
      </View>

      <Sheet open={isMenuOpen} onClose={closeMenu} label={inLanguage('Photo de profil', 'Profile picture')}>
        <MenuItem
          isIconLast
          icon={{ set: 'MaterialCommunityIcons', name: 'account-circle' }}
          iconColor={colors.grayArgent}
          text={inLanguage('Voir la photo de profil', 'View profile photo')}
          onPress={() => {
            closeMenu();
            onShow();
          }}
        />
        <Separator />
        <MenuItem
          isIconLast
          icon={{ set: 'Ionicons', name: 'images' }}
          iconColor={colors.grayArgent}
          text={inLanguage('Voir le status', 'View status')}
          onPress={() => {
            closeMenu();
            stories.open();
          }}
        />
      </Sheet>
    </View>
  );
}

/** Its icon is a television: a screen on a stand. */
function ClipsButton({ profile }: { profile: ProfileDetails }) {
  const inLanguage = useInLanguage();
  const { accent } = useTheme();
  const { navigate } = useAppNavigation();
  const { user_id, user_name, user_surname } = profile;
  const { prof_picture } = profile.profile;
  return (
    <Touch
      aria-label={inLanguage('Clips', 'Clips')}
      onPress={() => navigate('OpinionClipsProfil', { user_id, user_name, user_surname, prof_picture })}
      style={styles.clips}
    >
      <View style={[styles.screen, { borderColor: accent }]}>
        <Icon set="Ionicons" name="play" size={8} color={accent} />
      </View>
      <View style={[styles.stand, { backgroundColor: accent }]} />
    </Touch>
  );
}

const FRAME = wp(150);

const styles = StyleSheet.create({
  // The upper half overlaps the cover, which still receives the touches beside the picture.
  row: {
    flexDirection: 'row',
    marginTop: -FRAME / 2,
    paddingHorizontal: wp(10),
    gap: space.s,
    pointerEvents: 'box-none',
  },
  frame: { width: FRAME, borderWidth: wp(2), backgroundColor: color.white },
  ring: { borderWidth: wp(4), borderColor: NEW_STORIES_COLOR },
  camera: { position: 'absolute', right: 0, bottom: 0 },
  names: { flex: 1, marginTop: FRAME / 2, paddingTop: space.xs },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  name: { flexShrink: 1 },
  verified: { width: wp(20), height: wp(20) },
  gold: { width: wp(23), height: wp(23) },
  clips: { alignItems: 'center', justifyContent: 'center', margin: overhang(wp(20)) },
  screen: {
    width: wp(17),
    height: wp(12),
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderRadius: wp(2),
  },
  stand: { width: wp(8), height: 1.5, marginTop: wp(1.5) },
});
