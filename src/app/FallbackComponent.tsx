import { Image } from 'expo-image';
import { StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { icon_android } from '@/core/ui/assets';
import { Button } from '@/core/ui/Button';
import { Text } from '@/core/ui/Text';
import { inLanguage } from '@/i18n/i18n';
import { hideSplash } from '@/platform/app';

/** Shown instead of the app after a render error. The button mounts the app again. */
export function FallbackComponent({ onRetry }: { onRetry: () => void }) {
  const { quiet } = useTheme(); // always the light theme: this component is outside of `ThemeProvider`
  return (
    <View style={styles.screen} onLayout={hideSplash}>
      <Image source={icon_android} accessibilityLabel="" style={styles.icon} />
      <Text role="heading" type="title" style={styles.title}>
        Oops!
      </Text>
      <Text color={quiet}>{inLanguage("Quelque chose s'est mal passé,", 'Something went wrong.')}</Text>
      <Text color={quiet}>{inLanguage('Essayez à nouveau.', 'try again.')}</Text>
      <Button text={inLanguage('Actualiser', 'Refresh')} onPress={onRetry} style={styles.button} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: color.white },
  icon: { width: wp(80), height: wp(80) },
  title: { marginVertical: space.s },
  button: { marginTop: space.xl, borderRadius: radius.round },
});
