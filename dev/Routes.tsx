import { StyleSheet, View } from 'react-native';
import { hp, wp } from '@/core/theme/size';
import { Text } from '@/core/ui/Text';
import { routeSamples } from './routeSamples';

/** Opens every screen with parameters from the seeds. */
export function Routes() {
  return (
    <View style={styles.routes}>
      {Object.keys(routeSamples).map((name) => (
        <Text key={name} role="link" style={styles.route} onPress={() => window.location.assign(`/dev/open/${name}`)}>
          {name}
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  routes: { flexDirection: 'row', flexWrap: 'wrap', columnGap: wp(16), rowGap: hp(12), padding: wp(16) },
  route: { textDecorationLine: 'underline' },
});
