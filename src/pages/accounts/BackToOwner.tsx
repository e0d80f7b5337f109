import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/core/people/Avatar';
import { fullName } from '@/core/people/person';
import type { OwnerSession } from '@/core/records/pages';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { picture_men } from '@/core/ui/assets';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useText } from '@/i18n/i18n';
import { switchToOwner } from './switching';

/** Switches from a page back to the account of the person who signed in as this page. */
export function BackToOwner({ owner }: { owner: OwnerSession }) {
  const text = useText();
  const { line, quiet, accent } = useTheme();
  const { user } = owner;
  return (
    <Touch
      pressEffect="highlight"
      aria-label={`${text('profilParam:loginTo')} ${fullName(user)}, @${user.user_username}`}
      onPress={() => switchToOwner(owner)}
      style={[styles.row, { borderColor: line }]}
    >
      <Avatar person={user} placeholder={picture_men} style={styles.picture} />
      <View style={styles.names}>
        <Text weight="700" numberOfLines={1}>
          {fullName(user)}
        </Text>
        <Text type="note" weight="500" color={quiet} numberOfLines={1}>
          @{user.user_username}
        </Text>
      </View>
      <Icon name="repeat" size={22} color={accent} />
    </Touch>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    marginHorizontal: space.screenEdge,
    padding: space.m,
    borderWidth: 1,
    borderRadius: radius.card,
  },
  picture: { width: wp(50) },
  names: { flex: 1 },
});
