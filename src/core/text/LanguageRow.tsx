import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { color } from '../theme/color';
import { space, wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Text } from '../ui/Text';
import { Touch } from '../ui/Touch';

const languages = [
  { label: 'FR', code: 'fr', french: 'français', english: 'French' },
  { label: 'EN', code: 'en', french: 'anglais', english: 'English' },
  { label: 'RU', code: 'ru', french: 'russe', english: 'Russian' },
  { label: 'DE', code: 'de', french: 'allemand', english: 'German' },
  { label: 'ES', code: 'es', french: 'espagnol', english: 'Spanish' },
  { label: 'PT', code: 'pt', french: 'portugais', english: 'Portuguese' },
  { label: 'CN', code: 'zh', french: 'chinois', english: 'Chinese' },
  { label: 'AR', code: 'ar', french: 'arabe', english: 'Arabic' },
];

type Props = { chosen: string; isTranslating: boolean; hasFailed: boolean; onChoose: (code: string) => void };

export function LanguageRow({ chosen, isTranslating, hasFailed, onChoose }: Props) {
  const inLanguage = useInLanguage();
  const { theme, accent, danger } = useTheme();
  const look = {
    light: { label: color.secondaryTextColor, chosen: color.secondary, spinner: color.secondary },
    dark: { label: color.gray, chosen: accent, spinner: '#919191' },
  }[theme];

  return (
    <View style={styles.row}>
      {languages.map(({ label, code, french, english }, place) => (
        <Touch
          key={code}
          aria-label={inLanguage(`${label}, traduire en ${french}`, `${label}, translate into ${english}`)}
          hitSlop={reach}
          onPress={() => onChoose(code)}
          style={styles.language}
        >
          <Text type="label" weight="700" color={look.label}>
            <Text color={code === chosen ? look.chosen : undefined}>{label}</Text>
            {place < languages.length - 1 && '\u00a0·\u00a0'}
          </Text>
        </Touch>
      ))}
      {isTranslating && (
        <ActivityIndicator
          aria-label={inLanguage('Traduction en cours', 'Translating')}
          color={look.spinner}
          style={styles.spinner}
        />
      )}
      {hasFailed && (
        <Text role="alert" size={10} color={danger} style={styles.failure}>
          {inLanguage('Réessayez', 'Try again')}
        </Text>
      )}
    </View>
  );
}

/** As far as the margins go: a link in the line above keeps its own presses. */
const reach = { top: wp(5), bottom: wp(5) };

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  language: { minWidth: 0, minHeight: wp(20), justifyContent: 'center' },
  spinner: { height: wp(20), marginLeft: space.s },
  failure: { marginLeft: space.s },
});
