import { StyleSheet } from 'react-native';
import { color } from '@/core/theme/color';
import { radius, space } from '@/core/theme/size';
import { Text } from '@/core/ui/Text';

/** The error message of a story whose video or sound can't be played. */
export function CantPlay({ text }: { text: string }) {
  return (
    <Text role="alert" color={color.white} style={styles.text}>
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  text: { padding: space.m, borderRadius: radius.card, backgroundColor: '#000000B3', textAlign: 'center' },
});
