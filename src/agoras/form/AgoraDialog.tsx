import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, type TextInput, View } from 'react-native';
import { space, type, wp } from '@/core/theme/size';
import { Button } from '@/core/ui/Button';
import { Dialog } from '@/core/ui/Dialog';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { Switch } from '@/core/ui/Switch';
import { tellFailure } from '@/core/ui/showFailure';
import { Text } from '@/core/ui/Text';
import { useIsShown } from '@/core/ui/useIsShown';
import { useSending } from '@/core/ui/useSending';
import { useText } from '@/i18n/i18n';
import { type AgoraTexts, useAgoraSchema } from './useAgoraSchema';

type Props = {
  title: string;
  confirm: string;
  start: AgoraTexts;
  isPrivate: boolean;
  setPrivate: (isPrivate: boolean) => void;
  /** The dialog closes when it has worked, and then does what it resolves with. A failure leaves what was typed. */
  onConfirm: (typed: AgoraTexts) => Promise<(() => void) | void>;
  onClose: () => void;
};

/** The form of an agora. Each opening needs a new one, which begins with the texts of `start`. */
export function AgoraDialog({ title, confirm, start, isPrivate, setPrivate, onConfirm, onClose }: Props) {
  const text = useText();
  const schema = useAgoraSchema();
  const { isSending, send } = useSending();
  const [typed, setTyped] = useState(start);
  const [isJudged, setJudged] = useState(false);
  const [left, setLeft] = useState<Partial<Record<keyof AgoraTexts, boolean>>>({});
  const presentation = useRef<TextInput>(null);
  const scroll = useRef<ScrollView>(null);
  const isShown = useIsShown();

  async function save() {
    try {
      const goOn = await onConfirm(typed);
      if (!isShown.current) return; // closed meanwhile: something else may be open by now
      onClose();
      goOn?.();
    } catch (failure) {
      tellFailure(failure);
    }
  }

  const submit = () => {
    setJudged(true);
    setLeft({ ago_title: true, ago_presentation: true });
    const isWhole = !schema.ago_title(typed.ago_title) && !schema.ago_presentation(typed.ago_presentation);
    if (isWhole) void send(save);
  };

  const field = (name: keyof AgoraTexts) => {
    const error = isJudged ? schema[name](typed[name]) : undefined;
    return {
      value: typed[name],
      onChangeText: (value: string) => {
        setJudged(true);
        setTyped((before) => ({ ...before, [name]: value }));
      },
      onBlur: () => {
        setJudged(true);
        setLeft((before) => ({ ...before, [name]: true }));
      },
      error,
      touched: left[name],
      editable: !isSending,
      textInputViewStyle: styles.field,
      separatorStyle: error ? styles.underError : styles.underField,
    };
  };

  return (
    <Dialog
      open
      hasCross
      closesByTapBeside={false}
      title={title}
      onClose={onClose}
      actions={
        <>
          <Button text={text('createAgora:cancel')} look="plain" onPress={onClose} />
          <Button text={confirm} disabled={isSending} onPress={submit} style={styles.confirm} />
        </>
      }
    >
      <ScrollView
        ref={scroll}
        keyboardShouldPersistTaps="handled"
        // The keyboard leaves less room: the lower field stays in sight.
        onLayout={() => presentation.current?.isFocused() && scroll.current?.scrollToEnd()}
        style={styles.scroll}
      >
        <View style={styles.privacy}>
          <Text style={styles.label}>{text('createAgora:privateAgora')}</Text>
          <Switch
            label={text('createAgora:privateAgora')}
            value={isPrivate}
            onValueChange={setPrivate}
            disabled={isSending}
          />
        </View>
        <FormTextInput
          {...field('ago_title')}
          title={text('createAgora:title')}
          submitBehavior="submit"
          onSubmitEditing={() => presentation.current?.focus()}
        />
        <FormTextInput
          {...field('ago_presentation')}
          ref={presentation}
          title={text('createAgora:description')}
          multiline
          returnKeyType="default"
          titleWrapperStyle={styles.column}
          textInputStyle={styles.presentation}
        />
      </ScrollView>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0 },
  privacy: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginBottom: space.s },
  label: { flexShrink: 1 },
  field: { width: '100%' },
  // An error takes the room below its field, so that nothing moves away under the finger.
  underField: { height: type.note.lineHeight + space.xs + space.s },
  underError: { height: space.s },
  column: { paddingTop: space.s },
  presentation: { height: wp(125), textAlignVertical: 'top' },
  confirm: { minWidth: wp(100) },
});
