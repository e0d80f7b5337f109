import { useEffect, useState } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { wp } from '@/core/theme/size';
import { apple_white, google_icon, microsoft_icon } from '@/core/ui/assets';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import { isAppleOffered } from '@/platform/signIn';
import type { Provider } from './providers';

const providers: { provider: Provider; name: string; icon: number }[] = [
  { provider: 'google', name: 'Google', icon: google_icon },
  { provider: 'apple', name: 'Apple', icon: apple_white },
  { provider: 'microsoft', name: 'Microsoft', icon: microsoft_icon },
];

/** Side by side under "Continue with". Apple's only where the phone offers it. */
export function ProviderButtons({ onPress }: { onPress: (provider: Provider) => void }) {
  const text = useText();
  const [hasApple, setHasApple] = useState(false);
  useEffect(() => void isAppleOffered().then(setHasApple, () => {}), []);

  return (
    <View style={styles.row}>
      {providers.map(({ provider, name, icon }) => {
        const isApple = provider === 'apple';
        if (isApple && !hasApple) return null;
        return (
          <Pressable
            key={provider}
            role="button"
            aria-label={`${text('login:continueWith')} ${name}`}
            onPress={() => onPress(provider)}
            style={({ pressed }) => [styles.button, isApple && styles.apple, pressed && styles.pressed]}
          >
            <Image source={icon} style={styles.icon} resizeMode="contain" />
            <Text weight="700" size={13} color={isApple ? color.white : color.dark} maxFontSizeMultiplier={1.1}>
              {name}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: wp(8), width: wp(344) },
  button: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: wp(7),
    minHeight: 46,
    borderWidth: 1,
    borderRadius: wp(5),
    borderColor: color.grayLight,
    backgroundColor: color.white,
  },
  apple: { backgroundColor: color.black, borderColor: color.black },
  pressed: { opacity: 0.6 },
  icon: { width: wp(18), height: wp(18) },
});
