import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';

export function Separator({ style }: { style?: StyleProp<ViewStyle> }) {
  const { isLightMode, colors } = useTheme();
  return <View style={[styles.line, { backgroundColor: isLightMode ? '#DEDEDE' : colors.borderColor }, style]} />;
}

const styles = StyleSheet.create({
  line: { width: '100%', height: wp(1) },
});
