import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { Story } from '@/core/records/stories';
import { color } from '@/core/theme/color';
import { radius, space, MIN_TOUCH_SIZE, textStyles, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { AboveKeyboard, isLateChange, useSubmitTyped } from '@/core/ui/keyboard';
import { onBack } from '@/core/ui/onBack';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { Spinner } from '@/core/ui/Spinner';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useLatest } from '@/core/ui/useLatest';
import type { useSending } from '@/core/ui/useSending';
import { useInLanguage } from '@/i18n/i18n';
import { replyDrafts } from './replyDrafts';
import { replyOnce } from './replyOnce';
import type { StoryClock } from './StoryClock';

const EMOJIS = ['😍', '😂', '😯', '😢', '🙏', '👏', '🎉', '💯'];

type Props = {
  story: Story;
  clock: StoryClock;
  sending: ReturnType<typeof useSending>;
  /** Also called when a reply was sent, by then perhaps from a closed panel. */
  onClose: () => void;
};

/** Sends a reply: an emoji with one tap, or a text. The story is paused while the panel is open. */
export function ReplyPanel({ story, clock, sending, onClose }: Props) {
  const { story_id } = story;
  const inLanguage = useInLanguage();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const [text, setText] = useState(() => replyDrafts().get(story_id) ?? '');
  const { isSending, send } = sending;
  const field = useRef<TextInput>(null);
  const label = inLanguage('Répondre', 'Reply');

  useEffect(() => {
    clock.setPaused('replying', true);
    return () => clock.setPaused('replying', false);
  }, [clock]);

  const close = useLatest(onClose);
  useFocusEffect(useCallback(() => onBack(() => close.current()), [close]));

  function changeText(newText: string) {
    if (isLateChange(field.current)) return;
    setText(newText);
    replyDrafts().set(story_id, newText);
  }

  const handleComment = (reply: string) =>
    void send(async () => {
      try {
        await replyOnce(story, reply);
        if (replyDrafts().get(story_id) === reply) replyDrafts().delete(story_id);
        onClose();
      } catch (failure) {
        showDefaultFailure(failure);
      }
    });

  const sendText = useSubmitTyped(() => text.trim() && handleComment(text));

  return (
    <AboveKeyboard covered={bottom} style={styles.area}>
      <View style={[styles.panel, { paddingBottom: bottom + space.overlayEdge }]}>
        <View style={styles.emojis}>
          {EMOJIS.map((emoji) => (
            <Touch
              key={emoji}
              aria-label={`${label} ${emoji}`}
              busy={isSending}
              onPress={() => handleComment(emoji)}
              style={styles.emoji}
            >
              <Text style={styles.glyph}>{emoji}</Text>
            </Touch>
          ))}
        </View>
        <View style={styles.row}>
          <TextInput
            ref={field}
            autoFocus
            aria-label={label}
            value={text}
            onChangeText={changeText}
            placeholder={label}
            placeholderTextColor={colors.grayArgent}
            maxFontSizeMultiplier={1.5}
            style={styles.field}
          />
          {isSending ? (
            <Spinner size="small" label={inLanguage('Envoi', 'Sending')} color={color.white} style={styles.send} />
          ) : (
            <IconButton
              set="MaterialCommunityIcons"
              name="send-circle"
              size={50}
              color={color.white}
              label={inLanguage('Envoyer', 'Send')}
              disabled={!text.trim()}
              onPress={sendText}
              style={styles.send}
            />
          )}
        </View>
      </View>
    </AboveKeyboard>
  );
}

const styles = StyleSheet.create({
  area: { position: 'absolute', inset: 0, justifyContent: 'flex-end', pointerEvents: 'box-none' },
  panel: { gap: space.l, paddingTop: space.l, paddingHorizontal: wp(10), backgroundColor: '#00000099' },
  emojis: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: space.s },
  emoji: { width: '21%', alignItems: 'center', justifyContent: 'center' }, // four in a row
  glyph: { fontSize: wp(40), lineHeight: wp(50) },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  field: {
    ...textStyles.item,
    lineHeight: undefined, // otherwise iOS would not centre the text
    flex: 1,
    minHeight: MIN_TOUCH_SIZE,
    paddingHorizontal: space.l,
    borderWidth: 1,
    borderColor: '#f1f1f1',
    borderRadius: radius.round,
    color: color.white,
    backgroundColor: color.dark,
  },
  send: { width: wp(50), height: wp(50) },
});
