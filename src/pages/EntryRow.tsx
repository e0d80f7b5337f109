import { StyleSheet, View } from 'react-native';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { type Glyph, Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';

type Props = { icon: Glyph; title: string; description?: string; onPress: () => void };

/** A row of a settings screen that opens another screen. */
export function EntryRow({ icon, title, description, onPress }: Props) {
  const { quiet } = useTheme();
  return (
    <Touch pressEffect="highlight" onPress={onPress} style={styles.row}>
      <Icon {...icon} size={22} color={quiet} />
      <View style={styles.texts}>
        <Text type="item" weight="500">
          {title}
        </Text>
        {description !== undefined && (
          <Text type="note" color={quiet}>
            {description}
          </Text>
        )}
      </View>
      <Icon name="chevron-right" size={16} color={quiet} />
    </Touch>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.screenEdge,
    paddingVertical: space.m,
  },
  texts: { flex: 1 },
});
