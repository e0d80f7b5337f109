import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { cutText } from '@/core/text/cutText';
import { withoutMarkup } from '@/core/text/markup';
import { color } from '@/core/theme/color';
import { radius, space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import type { Operation, Phase } from './operations';

const PHASES: Record<Phase, [french: string, english: string]> = {
  compressing: ['Compression...', 'Compressing...'],
  publishing: ['Publication...', 'Publishing...'],
  updating: ['Mise à jour...', 'Updating...'],
  sharing: ['Partage...', 'Sharing...'],
  checking: ['Vérification...', 'Checking...'],
};

/** More than fits on one line. The layout cuts the rest. */
const MAX_CAPTION_LENGTH = 200;

type Props = { operation: Operation; style?: StyleProp<ViewStyle> };

/** The phase and the progress of an operation, with a cancel button. */
export function ProgressStrip({ operation: { phase, caption, percent, cancel }, style }: Props) {
  const inLanguage = useInLanguage();
  const { colors, byTheme, quiet } = useTheme();
  const ink = byTheme(color.primary, color.white);
  const phaseText = inLanguage(...PHASES[phase]);
  const text = cutText(withoutMarkup(caption), MAX_CAPTION_LENGTH).replace(/\s+/g, ' ').trim();
  const bold = { type: 'label', weight: '700', color: ink, numberOfLines: 1 } as const;
  return (
    <View
      style={[
        styles.strip,
        { backgroundColor: colors.backgroundContainer, borderColor: byTheme(color.grayLight, '#414141') },
        style,
      ]}
    >
      <View style={styles.state}>
        {/* "Publishing... (caption)". Only the caption is cut if the line is too long. */}
        <View style={styles.line}>
          <Text {...bold} style={styles.uncut}>
            {text ? `${phaseText} (` : phaseText}
          </Text>
          <Text {...bold} style={styles.caption}>
            {text}
          </Text>
          {!!text && (
            <Text {...bold} style={styles.uncut}>
              )
            </Text>
          )}
        </View>
        <View
          accessible
          role="progressbar"
          aria-label={phaseText}
          aria-valuemin={0}
          aria-valuemax={100}
          aria-valuenow={percent}
          style={[styles.track, { backgroundColor: byTheme('#c0c0c0', '#515151') }]}
        >
          <View style={[styles.bar, { width: `${percent}%`, backgroundColor: ink }]} />
        </View>
      </View>
      <IconButton
        name="x-circle"
        size={25}
        color={quiet}
        label={inLanguage('Annuler l’envoi', 'Cancel sending')}
        onPress={cancel}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: space.screenEdge,
    borderTopWidth: 1,
    borderBottomWidth: 1,
  },
  line: { flexDirection: 'row' },
  uncut: { flexShrink: 0 },
  caption: { flexShrink: 1 },
  state: { flex: 1, gap: space.xs, paddingTop: space.xs, paddingBottom: space.s },
  track: { height: 4, borderRadius: radius.round, overflow: 'hidden' },
  bar: { flex: 1 },
});
