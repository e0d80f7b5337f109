import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';

export function Separator({ style }: { style?: StyleProp<ViewStyle> }) {
  const { line } = useTheme();
  return <View style={[styles.line, { backgroundColor: line }, style]} />;
}

const styles = StyleSheet.create({
  line: { width: '100%', height: wp(1) },
});
