import { StyleSheet, View } from 'react-native';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';

/** The coloured bar between two cards of a feed. */
export function CardSeparator() {
  const { byTheme, fill } = useTheme();
  return <View style={[styles.between, { backgroundColor: byTheme('#c6c7c9', fill) }]} />;
}

const styles = StyleSheet.create({ between: { height: wp(10) } });
