import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { changesOf } from '@/core/form/changes';
import { FormField } from '@/core/form/FormField';
import { useForm } from '@/core/form/useForm';
import { perSession } from '@/core/session/perSession';
import { space, type, wp } from '@/core/theme/size';
import { Button } from '@/core/ui/Button';
import { Dialog } from '@/core/ui/Dialog';
import { Switch } from '@/core/ui/Switch';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { Text } from '@/core/ui/Text';
import { useIsMounted } from '@/core/ui/useIsMounted';
import { useSending } from '@/core/ui/useSending';
import { useText } from '@/i18n/i18n';
import type { AgoraFields } from '../api';
import { type AgoraTexts, useAgoraSchema } from './useAgoraSchema';

type Props = {
  title: string;
  confirm: string;
  /** The agora that is edited. */
  ago_id?: number;
  start: AgoraFields;
  /** The dialog closes when it has worked, and then does what it resolves with. A failure leaves what was typed. */
  onConfirm: (fields: AgoraFields, changes: Partial<AgoraFields>) => Promise<(() => void) | void>;
  /** With the privacy as it was left. */
  onClose: (isPrivate: boolean) => void;
};

/** What its user has changed, by agora. It outlives a dialog that gives way to another screen, and a failure. */
const begun = perSession(() => new Map<number, Partial<AgoraFields>>());

/** The form of an agora. Each opening needs a new one, which begins with `start` or goes on. */
export function AgoraDialog({ title, confirm, ago_id = 0, start, onConfirm, onClose }: Props) {
  const text = useText();
  const navigation = useNavigation();
  const [kept] = useState(begun);
  const [first] = useState(start);
  const [{ ago_private, ...texts }] = useState(() => ({ ...start, ...kept.get(ago_id) }));
  const [isPrivate, setPrivate] = useState(ago_private);
  const schema = useAgoraSchema();
  const form = useForm<AgoraTexts>(texts, () => schema, 'all');
  const { isSending, send } = useSending();
  const scroll = useRef<ScrollView>(null);
  const isShown = useIsMounted();

  const keep = (fields: AgoraFields) => void kept.set(ago_id, changesOf(fields, first));
  const keepTexts = useEffectEvent((typed: AgoraTexts) => keep({ ...typed, ago_private: isPrivate }));
  useEffect(() => form.store.subscribe(({ values }, before) => values !== before.values && keepTexts(values)), [form]);

  function close() {
    if (navigation.isFocused()) kept.delete(ago_id);
    onClose(isPrivate);
  }

  async function save() {
    const fields = { ...form.values(), ago_private: isPrivate };
    kept.delete(ago_id); // opened again meanwhile, the form would offer to do it twice
    try {
      const goOn = await onConfirm(fields, changesOf(fields, first));
      if (!isShown.current) return; // closed meanwhile: something else may be open by now
      close();
      goOn?.();
    } catch (failure) {
      if (!kept.has(ago_id)) keep(fields);
      showDefaultFailure(failure);
    }
  }

  const submit = () => form.isRight() && void send(save);

  return (
    <Dialog
      open
      hasCross
      closesByTapBeside={false}
      title={title}
      onClose={close}
      actions={
        <>
          <Button text={text('createAgora:cancel')} look="plain" onPress={close} />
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
            onValueChange={(value) => {
              setPrivate(value);
              keep({ ...form.values(), ago_private: value });
            }}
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
