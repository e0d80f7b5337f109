import { Pressable, StyleSheet, View } from 'react-native';
import { hp, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Screen } from '@/core/ui/Screen';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import { device } from '@/platform/device';
import { openInApp } from '@/platform/links';

const texts =
  device.os === 'ios'
    ? ({
        product: 'profilParam:VokariForIOS',
        openSource: 'profilParam:VokariForIOSIsBuiltFromOpenSourceSoftware',
      } as const)
    : ({
        product: 'profilParam:VokariForAndroid',
        openSource: 'profilParam:VokariForAndroidIsBuiltFromOpenSourceSoftware',
      } as const);

function LegalLink({ text, address }: { text: string; address: string }) {
  const { accent } = useTheme();
  return (
    <Pressable
      role="link"
      onPress={() => openInApp(address)}
      style={({ pressed }) => [styles.link, pressed && styles.pressed]}
    >
      <Text weight="700" size={15} color={accent}>
        {text.trim()}
      </Text>
    </Pressable>
  );
}

/** Which app this is, and on what terms. */
export function About() {
  const text = useText();
  const { colors, isLightMode, quiet } = useTheme();
  const main = isLightMode ? colors.dark : colors.primaryTextColor;

  return (
    <Screen title={text('profilParam:about')} scroll style={styles.content}>
      <Text weight="700" size={22} color={main}>
        {text(texts.product)}
      </Text>
      <View>
        <Text color={quiet}>Version</Text>
        {device.appVersion !== '' && (
          <Text size={18} color={main}>
            {device.appVersion}
          </Text>
        )}
      </View>
      <Text color={main} style={styles.notice}>
        {text('profilParam:VokariAndTheVokariLogosAreTrademarks')}
      </Text>
      <Text color={main} style={styles.notice}>
        {text(texts.openSource)}
      </Text>
      <View>
        <LegalLink
          text={text('profilParam:confidentiality.second')}
          address={text('profilParam:linkCommunityStandardandPrivacyPolicies')}
        />
        <LegalLink text={text('profilParam:confidentiality.four')} address={text('profilParam:linkConfidentiality')} />
      </View>
    </Screen>
  );
}

const styles = StyleSheet.create({
  content: { gap: hp(22), padding: wp(20) },
  notice: { lineHeight: wp(21) },
  link: { minHeight: 44, justifyContent: 'center', alignSelf: 'flex-start' },
  pressed: { opacity: 0.6 },
});
