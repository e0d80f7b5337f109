import { useEffect, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { logBug } from '@/async/logBug';
import { color } from '@/core/theme/color';
import { radius, space, wp } from '@/core/theme/size';
import { apple_white, google_icon, microsoft_icon } from '@/core/ui/assets';
import { Spinner } from '@/core/ui/Spinner';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useText } from '@/i18n/i18n';
import { isAppleOffered } from '@/platform/signIn';
import type { Provider } from './providers';

const providers: { provider: Provider; name: string; icon: number }[] = [
  { provider: 'google', name: 'Google', icon: google_icon },
  { provider: 'apple', name: 'Apple', icon: apple_white },
  { provider: 'microsoft', name: 'Microsoft', icon: microsoft_icon },
];

type Props = {
  onPress: (provider: Provider) => void;
  /** Shows the buttons in a column, each labelled "Continue with …". */
  isStacked?: boolean;
  /** The provider whose button shows a spinner. */
  waitingFor?: string | null;
};

/** A sign-in button for each provider. Apple's is shown only where the phone supports it. */
export function ProviderButtons({ onPress, isStacked = false, waitingFor }: Props) {
  const text = useText();
  const [hasApple, setHasApple] = useState(false);
  useEffect(() => void isAppleOffered().then(setHasApple, logBug), []);

  return (
    <View style={styles.row}>
      {providers.map(({ provider, name, icon }) => {
        const isApple = provider === 'apple';
        if (isApple && !hasApple) return null;
        const sentence = `${text('login:continueWith')} ${name}`;
        return (
          <Touch
            key={provider}
            pressEffect="dim"
            aria-label={sentence}
            onPress={() => onPress(provider)}
            style={[styles.target, isStacked && styles.stacked]}
          >
            <View style={[styles.button, isApple && styles.apple]}>
              {waitingFor === provider ? (
                <Spinner color={isApple ? color.white : color.primary} style={styles.icon} />
              ) : (
                <Image aria-hidden source={icon} style={styles.icon} resizeMode="contain" />
              )}
              <Text type="label" weight="700" color={isApple ? color.white : color.dark}>
                {isStacked ? sentence : name}
              </Text>
            </View>
          </Touch>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.s, width: wp(344), maxWidth: '100%' },
  target: { flexGrow: 1, justifyContent: 'center', paddingVertical: space.xs },
  stacked: { width: '100%' },
  button: {
    minHeight: wp(35),
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    paddingHorizontal: space.s,
    borderWidth: 1,
    borderRadius: radius.control,
    borderColor: color.grayLight,
    backgroundColor: color.white,
  },
  apple: { backgroundColor: color.black, borderColor: color.black },
  icon: { width: wp(18), height: wp(18) },
});
