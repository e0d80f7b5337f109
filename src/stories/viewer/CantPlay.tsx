import { StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { radius, space } from '@/core/theme/size';
import { Text } from '@/core/ui/Text';

/** Over a story whose video or sound has failed. */
export function CantPlay({ text }: { text: string }) {
  return (
    <View style={styles.place}>
      <Text role="alert" color={color.white} style={styles.text}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'flex-end', paddingBottom: '45%' },
  text: { padding: space.m, borderRadius: radius.card, backgroundColor: '#000000B3', textAlign: 'center' },
});
