import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { MIN_TOUCH_SIZE } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Return } from './Return';
import { Text } from './Text';
import { ThemedTopBar } from './ThemedTopBar';
import { useTopInset } from './topInset';

type Props = {
  title?: string;
  onPress?: () => void;
  /** Buttons at the right. */
  right?: ReactNode;
};

/** The header of a detail screen. */
export function ToolBar({ title = 'Title screen', onPress, right }: Props) {
  const { colors, byTheme } = useTheme();
  const paddingTop = useTopInset();
  const tint = byTheme(colors.dark, colors.primaryTextColor);
  return (
    <View style={{ paddingTop, backgroundColor: colors.backgroundContainer }}>
      <ThemedTopBar />
      <Return onPress={onPress} iconColor={tint} style={[styles.row, { borderColor: colors.borderColor }]}>
        <View style={styles.content}>
          <Text
            role="heading"
            weight="700"
            color={tint}
            numberOfLines={2}
            style={[styles.title, !right && styles.alone]}
          >
            {title}
          </Text>
          {right}
        </View>
      </Return>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { borderBottomWidth: 1, minHeight: 48 },
  content: { alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1, textAlign: 'center' },
  alone: { marginRight: MIN_TOUCH_SIZE }, // the width of the back button, so that the title is centred
});
