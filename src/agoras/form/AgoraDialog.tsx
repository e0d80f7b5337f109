import { useEffect, useEffectEvent, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { FormField } from '@/core/form/FormField';
import { useForm } from '@/core/form/useForm';
import { space, type, wp } from '@/core/theme/size';
import { Button } from '@/core/ui/Button';
import { Dialog } from '@/core/ui/Dialog';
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
  onTyped?: (typed: AgoraTexts) => void;
  /** The dialog closes when it has worked, and then does what it resolves with. A failure leaves what was typed. */
  onConfirm: (typed: AgoraTexts) => Promise<(() => void) | void>;
  onClose: () => void;
};

/** The form of an agora. Each opening needs a new one, which begins with the texts of `start`. */
export function AgoraDialog({ title, confirm, start, isPrivate, setPrivate, onTyped, onConfirm, onClose }: Props) {
  const text = useText();
  const schema = useAgoraSchema();
  const form = useForm(start, () => schema, 'all');
  const { isSending, send } = useSending();
  const scroll = useRef<ScrollView>(null);
  const isShown = useIsShown();

  const tell = useEffectEvent((typed: AgoraTexts) => onTyped?.(typed));
  useEffect(() => form.store.subscribe(({ values }, before) => values !== before.values && tell(values)), [form]);

  async function save() {
    try {
      const goOn = await onConfirm(form.values());
      if (!isShown.current) return; // closed meanwhile: something else may be open by now
      onClose();
      goOn?.();
    } catch (failure) {
      tellFailure(failure);
    }
  }

  const submit = () => form.isRight() && void send(save);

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
        onLayout={() => form.input('ago_presentation')?.isFocused() && scroll.current?.scrollToEnd()}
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
        <FormField
          form={form}
          name="ago_title"
          title="createAgora:title"
          next="ago_presentation"
          editable={!isSending}
          isWide
          separatorStyle={styles.underField}
        />
        <FormField
          form={form}
          name="ago_presentation"
          kind="lines"
          title="createAgora:description"
          editable={!isSending}
          isWide
          titleWrapperStyle={styles.column}
          textInputStyle={styles.presentation}
          separatorStyle={styles.underField}
        />
      </ScrollView>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0 },
  privacy: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginBottom: space.s },
  label: { flexShrink: 1 },
  underField: { minHeight: type.note.lineHeight + space.s }, // an error moves nothing
  column: { paddingTop: space.s },
  presentation: { height: wp(125), textAlignVertical: 'top' },
  confirm: { minWidth: wp(100) },
});
