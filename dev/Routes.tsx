import { StyleSheet, View } from 'react-native';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { routeSamples } from './routeSamples';

// A phone has no `location`.
const go = (name: string) => window.location?.assign(`/dev/open/${name}`);

/** Links to every screen, with parameters from the seed data. */
export function Routes() {
  const { accent } = useTheme();
  return (
    <View style={styles.routes}>
      {Object.keys(routeSamples).map((name) => (
        <Touch key={name} role="link" style={styles.route} onPress={() => go(name)}>
          <Text color={accent}>{name}</Text>
        </Touch>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  routes: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.l, padding: space.screenEdge },
  route: { justifyContent: 'center' },
});
