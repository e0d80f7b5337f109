import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/core/people/Avatar';
import type { Person } from '@/core/people/person';
import { NEW_STORIES_COLOR } from '@/core/people/personStories';
import { space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';

export const TILE_WIDTH = 70;

type Props = {
  person: Person;
  name: string;
  hasUnseen: boolean;
  onPress: () => void;
  /** Shown over the lower edge of the picture. */
  badge?: ReactNode;
  /** The width of the picture on the design canvas. */
  size?: number;
};

/** A tile with a ring around the avatar, which is coloured if there are unseen stories. */
export function StoryTile({ person, name, hasUnseen, onPress, badge, size = 53 }: Props) {
  const inLanguage = useInLanguage();
  const { colors } = useTheme();
  return (
    <Touch
      pressEffect="dim"
      aria-label={hasUnseen ? `${name}, ${inLanguage('nouveaux statuts', 'new stories')}` : name}
      onPress={onPress}
      style={styles.tile}
    >
      <View>
        <Avatar
          person={person}
          style={{ width: wp(size), borderWidth: 2, borderColor: hasUnseen ? NEW_STORIES_COLOR : colors.grayArgent }}
        />
        {badge}
      </View>
      <Text size={11} weight="500" numberOfLines={1} style={styles.name}>
        {name}
      </Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  tile: { width: wp(TILE_WIDTH), alignItems: 'center', justifyContent: 'flex-end', gap: space.xs },
  name: { maxWidth: '100%', paddingHorizontal: wp(2), textAlign: 'center' },
});
