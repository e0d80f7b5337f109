import { useRef } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { hasBackground } from '@/core/text/background';
import { LinkPreview } from '@/core/text/LinkPreview';
import { MentionneInput } from '@/core/text/MentionneInput';
import { firstAddress } from '@/core/text/previewAddress';
import { color } from '@/core/theme/color';
import { radius, space, textStyles, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { BackgroundColorRow } from '@/core/ui/BackgroundColorRow';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import { fitsOnColour } from './draft';
import { useDraft, useDraftStore } from './draftStore';
import { useFieldError } from './useFieldError';

/** The caption's text field, styled as the caption will look in the feeds. */
export function CaptionField() {
  const text = useText();
  const { quiet, danger } = useTheme();
  const { dispatch } = useDraftStore();
  const caption = useDraft((draft) => draft.sond_caption);
  const background = useDraft((draft) => draft.sondBackground);
  const input = useRef<TextInput>(null);
  const error = useFieldError('sond_caption', input);
  const isOnColour = hasBackground(background);

  return (
    <View>
      <MentionneInput
        ref={input}
        autoFocus
        scrollEnabled={false}
        value={caption}
        setValue={(typed) => dispatch({ type: 'caption', text: typed })}
        placeholder={text('opinionScreen:comment')}
        placeholderTextColor={isOnColour ? color.white : quiet}
        sond_background={background}
        linkStyle={styles.link}
        style={[
          styles.input,
          isOnColour && [styles.inputWithBg, { backgroundColor: background }],
          !!error && { borderBottomColor: danger },
        ]}
      />
      {error && (
        <Text role="alert" type="note" weight="700" color={danger} style={styles.error}>
          {error}
        </Text>
      )}
    </View>
  );
}

export function CaptionColours() {
  const { dispatch } = useDraftStore();
  const background = useDraft((draft) => draft.sondBackground);
  const isOffered = useDraft((draft) => fitsOnColour(draft.sond_caption));
  if (!isOffered) return null;
  return (
    <BackgroundColorRow
      value={background}
      onChange={(sondBackground) => dispatch({ type: 'set', to: { sondBackground } })}
    />
  );
}

export function CaptionPreview() {
  const address = useDraft((draft) => firstAddress(draft.sond_caption));
  return address && <LinkPreview text={address} />;
}

/** The counter stops here, but the caption may be longer. */
const COUNTED_LENGTH = 340;

export function CaptionCounter() {
  const { quiet, fill } = useTheme();
  const length = useDraft((draft) => Math.min(draft.sond_caption.length, COUNTED_LENGTH));
  return (
    <View style={styles.counter}>
      <Text size={11} weight="700" color={quiet} style={styles.count}>
        {length < COUNTED_LENGTH ? `${length}/${COUNTED_LENGTH}` : '2+ pages'}
      </Text>
      <View style={[styles.bar, { backgroundColor: fill }]}>
        <View style={[styles.filled, { width: `${(100 * length) / COUNTED_LENGTH}%` }]} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  input: {
    ...textStyles.heading,
    fontFamily: 'Inter400',
    minHeight: wp(80),
    paddingHorizontal: 0,
    borderRadius: radius.control,
    borderBottomWidth: 1,
    borderBottomColor: 'transparent',
  },
  inputWithBg: {
    fontFamily: 'Inter700',
    color: color.white,
    textAlign: 'center',
    paddingVertical: 70,
    paddingHorizontal: 20,
  },
  link: { fontFamily: 'Inter700', textDecorationLine: 'underline' },
  error: { paddingTop: space.xs },
  counter: { marginLeft: 'auto', alignItems: 'center', gap: space.xs },
  count: { fontVariant: ['tabular-nums'] },
  bar: { width: wp(53), height: 3, borderRadius: radius.round, overflow: 'hidden' },
  filled: { height: '100%', backgroundColor: color.primary },
});
