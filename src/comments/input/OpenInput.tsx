import { type ReactNode, useEffect, useState } from 'react';
import { Keyboard, View } from 'react-native';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { tooLargeText } from '@/core/media/compressMedia';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { MentionneInput } from '@/core/text/MentionneInput';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { Spinner } from '@/core/ui/Spinner';
import { goneText, outcomeUnknownText } from '@/core/ui/showFailure';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import { AttachmentBar } from './AttachmentBar';
import { AudioPreview } from './AudioPreview';
import { CommentAudio } from './CommentAudio';
import { CommentInputOptions } from './CommentInputOptions';
import { type CommentDraft, isBlank, isEmptyComment, targetKey, type CommentTarget, textOf } from './draft';
import {
  initialDraft,
  forgetSubmission,
  leaveField,
  uploadsInProgress,
  commentStore,
  type CommentSubmission,
  sendComment,
  setDraft,
} from './commentStore';
import { showUnsent } from './showUnsent';
import { styles } from './styles';

/** `resuming`: it opens by itself, on something written earlier. */
export type Start = 'typing' | 'recording' | 'resuming';

type Props = {
  target: CommentTarget;
  placeholder: string;
  avatar: ReactNode;
  start: Start;
  sended?: () => void;
};

export function OpenInput({ target, placeholder, avatar, start, sended }: Props) {
  const theme = useTheme();
  const t = useText();
  const say = useInLanguage();
  const move = useAppNavigation();
  const { isOnDetail, sourceFrom } = target;
  const isEdit = !!target.edited;
  const place = targetKey(target);
  const isHere = (send: CommentSubmission) => targetKey(send.target) === place;
  const store = commentStore();
  const written = useStore(store, ({ drafts }) => drafts[place]);
  const isSending = useStore(store, ({ running }) => running.some((send) => send.draft === written));
  const leaving = useStore(store, ({ running }) => running.find(isHere)?.item.id);
  const progress = useStore(uploadsInProgress, (all) => all.find(({ id }) => id === leaving));
  const percent = progress?.percent ?? 0;
  const isCompressing = progress?.phase === 'compressing';
  const failed = useStore(
    store,
    useShallow((state) => state.failed.filter(isHere)),
  );
  const [isRecording, setRecording] = useState(start === 'recording');
  const [takesFocus, setTakesFocus] = useState(start === 'typing');
  const [isReading, setReading] = useState(false);
  const [wasBlank, setWasBlank] = useState(false);
  const [unwritten, setUnwritten] = useState(() => initialDraft(target));
  const draft = written ?? unwritten;
  const hasContent = !isEmptyComment(draft) || isEdit;

  useEffect(() => () => leaveField(place, isEdit), [place, isEdit]);

  function change(fields: Partial<CommentDraft>) {
    if (store !== commentStore()) return;
    setWasBlank(false);
    setDraft(place, { ...(store.getState().drafts[place] ?? unwritten), ...fields });
  }

  async function send(sent: CommentDraft) {
    const { isSent, isRefused, failed: unsent } = await sendComment(target, sent);
    if (isSent && (isOnDetail || !isEdit)) sended?.();
    // The line under the field tells of a refusal; but an edit's page has closed. Of the first two the user has heard.
    if (!unsent || unsent.isGone || unsent.isTooLarge || isOnDetail || (isRefused && !isEdit)) return;
    showUnsent(unsent, () => {
      if (commentStore().getState().failed.includes(unsent)) void send(sent);
    });
  }

  function submit() {
    // A second press before the next draw.
    if (store.getState().running.some((other) => other.draft === draft)) return;
    Keyboard.dismiss();
    if (isBlank(draft)) return setWasBlank(true);
    if (!written) setDraft(place, draft);
    setUnwritten({ text: '' });
    void send(draft);
    if (!isEdit || isOnDetail) return;
    sended?.();
    move.push('ViewOpinion', { sond_id: target.opinion.sond_id, sourceFrom });
  }

  function action() {
    if (isSending || isReading) return <Spinner size="small" style={styles.slot} />;
    if (hasContent)
      return <IconButton name="send" color={theme.accent} label={say('Envoyer', 'Send')} onPress={submit} />;
    return (
      <IconButton
        name="mic"
        color={theme.accent}
        label={say('Note vocale', 'Voice note')}
        onPress={() => setRecording(true)}
      />
    );
  }

  const field =
    draft.file?.kind === 'audio' ? (
      <AudioPreview uri={draft.file.uri} onRemove={() => change({ file: undefined })} />
    ) : (
      <MentionneInput
        value={draft.text}
        setValue={(text) => change(text ? { text } : { text, file: undefined, choices: undefined })}
        placeholder={placeholder}
        placeholderTextColor={theme.quiet}
        autoFocus={takesFocus}
        onFocus={() => setTakesFocus(false)}
        returnKeyType="done"
        style={[styles.field, { backgroundColor: theme.fill }]}
      />
    );
  const error = { color: theme.danger };

  return (
    <View>
      <View style={styles.row}>
        {/* A reply stands in: its player needs the room. */}
        {!(target.replyTo && draft.file?.kind === 'audio') && avatar}
        {isRecording ? (
          <CommentAudio
            onEnd={(note) => {
              setRecording(false);
              if (note) change({ file: { ...note, isVoice: true } });
            }}
          />
        ) : (
          <>
            <View style={styles.wide}>{field}</View>
            {action()}
          </>
        )}
      </View>
      <AttachmentBar draft={draft} offersPoll={!isEdit} onChange={change} onReading={setReading} />
      <View style={styles.beneath}>
        {percent > 0 && percent < 100 && (
          <Text>{`${percent}% ${t(isCompressing ? 'oneToOneMessage:compressing' : 'comment:sending')}`}</Text>
        )}
        {wasBlank && (
          <Text role="alert" style={error}>
            {t('comment:writeYourComment')}
          </Text>
        )}
        {(failed.length > 0 || progress?.isPaused) && (
          <Text role="alert" style={error}>
            {failed.some((unsent) => unsent.isUnsure)
              ? outcomeUnknownText()
              : failed.some((unsent) => unsent.isTooLarge)
                ? tooLargeText()
                : failed.some((unsent) => unsent.isGone)
                  ? goneText()
                  : t('opinion:verifiezVotreConnexionInternet')}
          </Text>
        )}
        {failed
          .filter((unsent) => unsent.draft !== written)
          .map((unsent) => (
            <View key={unsent.id} style={styles.line}>
              <Text numberOfLines={2} style={styles.wide}>
                {textOf(unsent.draft)}
              </Text>
              <IconButton
                name="rotate-cw"
                color={theme.accent}
                label={say('Réessayez', 'Try again')}
                onPress={() => void send(unsent.draft)}
              />
              <IconButton
                name="trash-2"
                color={theme.danger}
                label={say('Supprimer', 'Delete')}
                onPress={() => forgetSubmission(unsent)}
              />
            </View>
          ))}
        {draft.choices && <CommentInputOptions choices={draft.choices} onChange={(choices) => change({ choices })} />}
      </View>
    </View>
  );
}
