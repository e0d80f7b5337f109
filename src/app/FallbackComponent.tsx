import { Image } from 'expo-image';
import { StyleSheet, View } from 'react-native';
import { icon_android } from '@/core/ui/assets';
import { Button } from '@/core/ui/Button';
import { Text } from '@/core/ui/Text';
import { color } from '@/core/theme/color';
import { hp, wp } from '@/core/theme/size';
import { inLanguage } from '@/i18n/i18n';
import { hideSplash } from '@/platform/app';

/** Stands in for the whole app when drawing it has failed, and draws it again from scratch. */
export function FallbackComponent({ resetErrorBoundary }: { resetErrorBoundary: () => void }) {
  return (
    <View style={styles.screen} onLayout={hideSplash}>
      <Image source={icon_android} style={styles.icon} />
      <Text weight="700" size={24} style={styles.title}>
        Oops!
      </Text>
      <Text style={styles.line}>{inLanguage('Quelque chose s’est mal passé,', 'Something went wrong.')}</Text>
      <Text style={styles.line}>{inLanguage('Essayez à nouveau.', 'try again.')}</Text>
      <Button text={inLanguage('Actualiser', 'Refresh')} onPress={resetErrorBoundary} style={styles.button} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: color.white },
  icon: { width: wp(80), height: wp(80) },
  title: { marginVertical: hp(10), color: color.black },
  line: { color: color.secondaryTextColor },
  button: { marginTop: hp(20), borderRadius: hp(20) },
});
