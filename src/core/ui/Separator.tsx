import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { wp } from '../theme/size';

export function Separator({ style }: { style?: StyleProp<ViewStyle> }) {
  return <View style={[styles.line, style]} />;
}

const styles = StyleSheet.create({
  line: { width: '100%', height: wp(1), backgroundColor: '#DEDEDE' },
});
