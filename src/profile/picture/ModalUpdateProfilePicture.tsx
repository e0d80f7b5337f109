import { type ComponentProps, useEffect, useId, useRef, useState } from 'react';
import { Keyboard, ScrollView, StyleSheet, type TextInput, View } from 'react-native';
import { ArrivingFiles } from '@/core/media/ArrivingFiles';
import { compressMedia } from '@/core/media/compressMedia';
import { attachFile, cancelSubmit, removePendingFiles, useSubmitWithFiles } from '@/core/media/pendingFiles';
import { defaultPicture } from '@/core/people/person';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { background_opinion } from '@/core/ui/assets';
import { Button } from '@/core/ui/Button';
import { Dialog } from '@/core/ui/Dialog';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { Picture } from '@/core/ui/Picture';
import { Switch } from '@/core/ui/Switch';
import { Text } from '@/core/ui/Text';
import { useIsMounted } from '@/core/ui/useIsMounted';
import { useLatest } from '@/core/ui/useLatest';
import { useSending } from '@/core/ui/useSending';
import { useInLanguage, useText } from '@/i18n/i18n';
import { isNewerChoice } from '@/platform/mediaFile';
import { pickMedia } from '@/platform/picker';
import {
  changePicture,
  discardPictureDraft,
  initialPictureDraft,
  type PictureDraft,
  type PictureTarget,
  usePercent,
} from './changePicture';

type Props = PictureTarget & {
  visible: boolean;
  onClose: () => void;
  /** The initial draft. By default an empty one, or the last one that could not be sent. */
  initialDraft?: PictureDraft;
  /** Sends the picture and reports failures. Resolves to whether the picture was changed. */
  send?: typeof changePicture;
};

/** The dialog in which the user changes a profile picture, a cover or the picture of an agora. */
export function ModalUpdateProfilePicture({ visible, onClose, initialDraft, send = changePicture, ...target }: Props) {
  const text = useText();
  const close = () => {
    discardPictureDraft(target);
    onClose();
  };
  const kind = text(target.type === 'profil' ? 'modalCover:profilType' : 'modalCover:coverType');
  return (
    <Dialog
      open={visible}
      onClose={close}
      title={`${text('modalCover:edit')} ${kind}`}
      hasCloseButton
      closesByTapBeside={false}
    >
      <Form target={target} initialDraft={initialDraft} send={send} onSaved={close} />
    </Dialog>
  );
}

type FormProps = Pick<Props, 'initialDraft'> &
  Required<Pick<Props, 'send'>> & { target: PictureTarget; onSaved: () => void };

function Form({ target, initialDraft, send, onSaved }: FormProps) {
  const text = useText();
  const inLanguage = useInLanguage();
  const { accent, danger } = useTheme();
  const [draft, setDraft] = useState(() => initialDraft ?? initialPictureDraft(target));
  const [wasSubmitted, setSubmitted] = useState(false);
  const [compressions, setCompressions] = useState(0);
  const formId = useId();
  useEffect(() => () => removePendingFiles(formId), [formId]);
  const saving = useSending();
  const uploadPercent = usePercent(target);
  const isMounted = useIsMounted();
  const latestDraft = useLatest(draft);
  const scrollView = useRef<ScrollView>(null);
  const captionField = useRef<TextInput>(null);

  const isPerson = target.type !== 'agora';
  const { picture, caption, isPublished } = draft;
  const changeDraft = (changes: Partial<PictureDraft>) => setDraft((before) => ({ ...before, ...changes }));

  const pick = () => {
    Keyboard.dismiss();
    void attachFile(
      { form: formId, kind: 'media', replaces: () => true },
      (onChosen) => pickMedia({ kind: 'image', square: target.type === 'profil' }, onChosen),
      async (picked) => {
        setSubmitted(false);
        setCompressions((count) => count + 1);
        try {
          const compressed = await compressMedia(picked);
          // A slow picture must not replace one that was chosen after it.
          setDraft((before) =>
            isNewerChoice(before.picture, compressed) ? before : { ...before, picture: compressed },
          );
        } finally {
          setCompressions((count) => count - 1);
        }
      },
    );
  };

  const lacksCaption = isPublished && !caption;
  const handleUpdatePicture = async () => {
    setSubmitted(true);
    if (!picture || lacksCaption) return;
    Keyboard.dismiss();
    const isSaved = await send(target, draft);
    // If the user has picked another picture meanwhile, the dialog stays open for it.
    if (isSaved && isMounted.current && latestDraft.current.picture === picture) onSaved();
  };

  const { isWaiting, submit } = useSubmitWithFiles(formId, () => void saving.send(handleUpdatePicture));
  const progressText =
    compressions > 0
      ? 'Compression...'
      : uploadPercent !== undefined && `${uploadPercent}% ${inLanguage('progression...', 'in progress...')}`;

  return (
    <ScrollView
      ref={scrollView}
      keyboardShouldPersistTaps="handled"
      // Keeps the caption visible when the keyboard opens.
      onLayout={() => captionField.current?.isFocused() && scrollView.current?.scrollToEnd()}
      style={styles.scroll}
    >
      <Picture
        {...previewOf(target, picture)}
        label={inLanguage('Aperçu', 'Preview')}
        ratio={null}
        style={[styles.preview, { borderColor: accent }, target.type === 'profil' && styles.round]}
      />
      {wasSubmitted && !picture && (
        <Text role="alert" type="note" color={danger} style={styles.error}>
          {text('modalCover:selectImage')}
        </Text>
      )}
      <Button variant="outlined" text={text('modalCover:selectImage')} onPress={pick} style={styles.wide} />
      <ArrivingFiles form={formId} />
      {isPerson && (
        <>
          <View style={styles.publish}>
            <Text>{inLanguage('Publier', 'Publish')}</Text>
            <Switch
              label={inLanguage('Publier', 'Publish')}
              value={isPublished}
              onValueChange={(next) => changeDraft({ isPublished: next })}
            />
          </View>
          <FormTextInput
            ref={captionField}
            multiline
            value={caption}
            onChangeText={(next) => {
              cancelSubmit(formId);
              changeDraft({ caption: next });
            }}
            editable={isPublished}
            placeholder={inLanguage(
              'Dites quelque chose à propos de votre photos de profile',
              'Say something about your profile pictures',
            )}
            returnKeyType="default"
            isWide
            touched
            error={wasSubmitted && lacksCaption ? captionError(target, inLanguage) : undefined}
            textInputViewStyle={!isPublished && styles.off}
            textInputStyle={styles.caption}
            separatorStyle={styles.underField}
          />
        </>
      )}
      <Button
        text={progressText || text('modalCover:save')}
        disabled={!!progressText || isWaiting || saving.isSending}
        onPress={submit}
        style={styles.wide}
      />
    </ScrollView>
  );
}

const captionError = ({ type }: PictureTarget, inLanguage: (french: string, english: string) => string) =>
  type === 'profil'
    ? inLanguage(
        'Ce champ est obligatoire pour publier votre photos de profile.',
        'This field is required to post your profil picture.',
      )
    : inLanguage(
        'Ce champ est obligatoire pour publier votre photos de couverture.',
        'This field is required to post your cover picture.',
      );

/** The picked picture, or else the current one. */
function previewOf(
  target: PictureTarget,
  picked: PictureDraft['picture'],
): Pick<ComponentProps<typeof Picture>, 'uri' | 'placeholder'> {
  if (target.type === 'agora') return { uri: picked?.uri ?? target.agora.ago_picture, placeholder: background_opinion };
  const { profile } = target.user;
  const current = target.type === 'profil' ? profile.prof_picture : profile.prof_cover;
  return { uri: picked?.uri ?? current, placeholder: defaultPicture(target.user) };
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0 },
  preview: { width: '100%', height: wp(160), borderWidth: 1, borderRadius: radius.control },
  round: { width: wp(160), alignSelf: 'center', borderRadius: radius.round },
  error: { paddingTop: space.xs, textAlign: 'center' },
  wide: { width: '100%' },
  publish: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  off: { opacity: 0.5 },
  caption: { height: wp(100), textAlignVertical: 'top' },
  underField: { height: space.s },
});
