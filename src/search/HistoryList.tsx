import { ScrollView, StyleSheet, View } from 'react-native';
import { radius, space, MIN_TOUCH_SIZE } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { FadeIn } from '@/core/ui/FadeIn';
import { Icon } from '@/core/ui/Icon';
import { IconButton } from '@/core/ui/IconButton';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { TouchArea } from '@/core/ui/TouchArea';
import { useInLanguage } from '@/i18n/i18n';

type Props = {
  texts: string[];
  onChoose: (text: string) => void;
  onRemove: (text: string) => void;
  onClose: () => void;
};

/** The search history. It is not an `Overlay`, since that would take the focus from the search field. */
export function HistoryList({ texts, onChoose, onRemove, onClose }: Props) {
  const inLanguage = useInLanguage();
  const { colors, quiet, line } = useTheme();

  return (
    <View style={StyleSheet.absoluteFill}>
      <TouchArea onPress={onClose} style={[StyleSheet.absoluteFill, styles.backdrop]} />
      <FadeIn style={[styles.card, { backgroundColor: colors.backgroundColor, borderColor: line }]}>
        <ScrollView keyboardShouldPersistTaps="always">
          {texts.map((text) => (
            <View key={text} style={styles.row}>
              <Touch pressEffect="highlight" onPress={() => onChoose(text)} style={styles.entry}>
                <Icon name="clock" size={16} color={quiet} />
                <Text type="item" numberOfLines={1} style={styles.text}>
                  {text}
                </Text>
              </Touch>
              <IconButton
                name="x"
                size={15}
                color={quiet}
                label={inLanguage(`Retirer ${text}`, `Remove ${text}`)}
                onPress={() => onRemove(text)}
                style={styles.remove}
              />
            </View>
          ))}
        </ScrollView>
      </FadeIn>
    </View>
  );
}

const styles = StyleSheet.create({
  backdrop: { cursor: 'auto' }, // in a browser: no hand over the whole screen
  card: {
    maxHeight: 4.5 * MIN_TOUCH_SIZE, // fits above the keyboard of a small phone; the half row shows that the list scrolls
    marginHorizontal: space.screenEdge,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.card,
    overflow: 'hidden',
    boxShadow: '0 6px 24px #00000038',
  },
  row: { flexDirection: 'row' },
  entry: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: space.m, paddingLeft: space.l },
  text: { flex: 1 },
  remove: { width: 50 },
});
