import { StyleSheet } from 'react-native';
import { useText } from '@/i18n/i18n';
import { space } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touch } from '../ui/Touch';

/** The button that expands and collapses a long text. */
export function ReadMore({
  isCollapsed,
  onPress,
  color,
}: {
  isCollapsed: boolean;
  onPress: () => void;
  color?: string;
}) {
  const text = useText();
  const { accent } = useTheme();
  return (
    <Touch aria-expanded={!isCollapsed} onPress={onPress} style={styles.readMore}>
      <Icon name={isCollapsed ? 'arrow-down' : 'arrow-up'} size={16} color={color ?? accent} />
      <Text weight="700" color={color ?? accent}>
        {text(isCollapsed ? 'opinion:readMore' : 'opinion:readLess')}
      </Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  readMore: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-end', gap: space.xs },
});
