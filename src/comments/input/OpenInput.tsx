import { NavigationRouteContext } from '@react-navigation/native';
import { type ReactNode, use, useState } from 'react';
import { Keyboard, View } from 'react-native';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { AudioPlayer } from '@/core/media/audio/AudioPlayer';
import { useMove } from '@/core/navigation/move';
import { MentionneInput } from '@/core/text/MentionneInput';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { Spinner } from '@/core/ui/Spinner';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import { AttachmentBar } from './AttachmentBar';
import { CommentAudio } from './CommentAudio';
import { CommentInputOptions } from './CommentInputOptions';
import { type Draft, firstDraft, isBlank, placeOf, type Target, textOf } from './draft';
import { forget, outbox, type Send, sendComment, setDraft } from './outbox';
import { showUnsent } from './showUnsent';
import { styles } from './styles';

export type Start = 'typing' | 'recording';

type Props = {
  target: Target;
  placeholder: string;
  avatar: ReactNode;
  /** None where it opens by itself, on something written earlier. */
  start?: Start;
  sended?: () => void;
};

export function OpenInput({ target, placeholder, avatar, start, sended }: Props) {
  const theme = useTheme();
  const t = useText();
  const say = useInLanguage();
  const move = useMove();
  const isOnDetail = use(NavigationRouteContext)?.name === 'ViewOpinion';
  const place = placeOf(target);
  const isHere = (send: Send) => placeOf(send.target) === place;
  const store = outbox();
  const written = useStore(store, ({ drafts }) => drafts[place]);
  const running = useStore(store, (state) => state.running.find(isHere));
  const percent = useStore(store, ({ percents }) => (running && percents[running.id]) ?? 0);
  const failed = useStore(
    store,
    useShallow((state) => state.failed.filter(isHere)),
  );
  const [isRecording, setRecording] = useState(start === 'recording');
  const [takesFocus, setTakesFocus] = useState(start === 'typing');
  const [compressing, setCompressing] = useState<number>();
  const [wasBlank, setWasBlank] = useState(false);
  const draft = written ?? (target.edited && running ? running.draft : firstDraft(target));
  const hasContent = !!(draft.text || draft.file || target.edited);
  const isBusy = compressing !== undefined || (!!running && (!written || !!target.edited));

  function change(fields: Partial<Draft>) {
    if (store !== outbox()) return;
    setWasBlank(false);
    setDraft(place, { ...(store.getState().drafts[place] ?? firstDraft(target)), ...fields });
  }

  async function send(sent: Draft) {
    const { isSent, failed: unsent } = await sendComment(target, sent);
    if (isSent && (isOnDetail || !target.edited)) sended?.();
    if (!unsent || isOnDetail) return;
    showUnsent(unsent, () => {
      if (outbox().getState().failed.includes(unsent)) void send(sent);
    });
  }

  function submit() {
    // A second press before the next draw.
    if (store.getState().drafts[place] !== written) return;
    if (isBlank(draft)) return setWasBlank(true);
    Keyboard.dismiss();
    void send(draft);
    if (!target.edited || isOnDetail) return;
    sended?.();
    move.push('ViewOpinion', { sond_id: target.opinion.sond_id });
  }

  function action() {
    if (isBusy) return <Spinner size="small" style={styles.slot} />;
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
      <View style={styles.line}>
        <View style={styles.wide}>
          <AudioPlayer key={draft.file.uri} sond_audio={draft.file.uri} isPreview />
        </View>
        <IconButton
          name="trash"
          color={theme.danger}
          label={say('Supprimer', 'Delete')}
          onPress={() => change({ file: undefined })}
        />
      </View>
    ) : (
      <MentionneInput
        value={draft.text}
        setValue={(text) => change(text ? { text } : { text, file: undefined, choices: undefined })}
        placeholder={placeholder}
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
        {avatar}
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
      <View style={styles.beneath}>
        {hasContent && !draft.file?.isVoice && (
          <AttachmentBar draft={draft} offersPoll={!target.edited} onChange={change} onCompressing={setCompressing} />
        )}
        {percent > 0 && percent < 100 && <Text>{`${percent}% ${t('comment:sending')}`}</Text>}
        {compressing !== undefined && <Text>{`${compressing}% ${t('oneToOneMessage:compressing')}`}</Text>}
        {wasBlank && (
          <Text role="alert" style={error}>
            {t('comment:writeYourComment')}
          </Text>
        )}
        {failed.length > 0 && (
          <Text role="alert" style={error}>
            {t('opinion:verifiezVotreConnexionInternet')}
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
                name="trash"
                color={theme.danger}
                label={say('Supprimer', 'Delete')}
                onPress={() => forget(unsent)}
              />
            </View>
          ))}
        {draft.choices && <CommentInputOptions choices={draft.choices} onChange={(choices) => change({ choices })} />}
      </View>
    </View>
  );
}
