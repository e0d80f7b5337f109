import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SoundButton } from '@/core/media/audio/SoundButton';
import { useSound } from '@/core/media/audio/useSound';
import { ModalCamera } from '@/core/media/camera/ModalCamera';
import { isGif } from '@/core/media/compressMedia';
import { radius, space, MIN_TOUCH_SIZE } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { IconButton } from '@/core/ui/IconButton';
import { icons } from '@/core/ui/icons';
import { Picture } from '@/core/ui/Picture';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import type { MediaFile } from '@/platform/mediaFile';
import type { CommentDraft } from './draft';
import { styles as shared } from './styles';
import { useAttach } from './useAttach';

type Props = {
  draftKey: string;
  draft: CommentDraft;
  offersPoll: boolean;
  onChange: (change: Partial<CommentDraft>) => void;
};

/**
 * Buttons for a comment's file and its poll, shown once there is text. The picked file replaces the icon of its button.
 */
export function AttachmentBar({ draftKey, draft: { text, file, choices }, offersPoll, onChange }: Props) {
  const { quiet, accent } = useTheme();
  const inLanguage = useInLanguage();
  const [isCameraOpen, setCameraOpen] = useState(false);
  const attach = (picked?: MediaFile) => onChange({ file: picked });
  const { attachCapture, handleOpenMediaPicker, pickerAudio, pickDocument } = useAttach(draftKey, !!text, attach);
  const sound = file?.kind === 'audio' ? file : undefined;
  const gif = file && isGif(file) ? file : undefined;
  const media = sound || gif ? undefined : file;
  const remove = () => attach(undefined);

  return (
    <>
      {!!text && (
        <View style={styles.bar}>
          <IconButton
            name="camera"
            color={quiet}
            label={inLanguage('Appareil photo', 'Camera')}
            onPress={() => setCameraOpen(true)}
          />
          <ModalCamera
            visible={isCameraOpen}
            onToggleModal={() => setCameraOpen(false)}
            onChangeAttachment={attachCapture}
          />
          <Slot onRemove={media && remove}>
            <Touch
              pressEffect="dim"
              aria-label={inLanguage('Galerie', 'Gallery')}
              onPress={handleOpenMediaPicker}
              style={shared.slot}
            >
              {media ? (
                <Picture
                  uri={media.kind === 'video' ? media.thumbnail : media.uri}
                  label=""
                  ratio={1}
                  style={styles.picture}
                />
              ) : (
                <Icon name="image" color={quiet} />
              )}
            </Touch>
          </Slot>
          <Slot onRemove={sound && remove}>
            {sound ? (
              <SoundToggle uri={sound.uri} />
            ) : (
              <IconButton
                {...icons.sound}
                color={quiet}
                label={inLanguage('Fichier audio', 'Audio file')}
                onPress={pickerAudio}
              />
            )}
          </Slot>
          <Slot onRemove={gif && remove}>
            <Touch aria-label="GIF" onPress={pickDocument} style={shared.slot}>
              {gif ? (
                <Picture uri={gif.uri} label="" ratio={1} style={styles.picture} />
              ) : (
                <View style={[styles.gifLabel, { borderColor: quiet }]}>
                  <Text type="note" weight="700" color={quiet} maxFontSizeMultiplier={1.2}>
                    GIF
                  </Text>
                </View>
              )}
            </Touch>
          </Slot>
          {offersPoll && (
            <IconButton
              set="MaterialCommunityIcons"
              name="format-list-bulleted-square"
              color={choices ? accent : quiet}
              label={
                choices
                  ? inLanguage('Retirer le sondage', 'Remove the poll')
                  : inLanguage('Ajouter un sondage', 'Add a poll')
              }
              onPress={() => onChange({ choices: choices ? undefined : ['', ''] })}
            />
          )}
        </View>
      )}
    </>
  );
}

function Slot({ onRemove, children }: { onRemove?: () => void; children: ReactNode }) {
  const { danger } = useTheme();
  const inLanguage = useInLanguage();
  return (
    <View>
      {children}
      {onRemove && (
        <IconButton
          name="x-circle"
          color={danger}
          label={inLanguage('Retirer le fichier', 'Remove the file')}
          onPress={onRemove}
          style={styles.removeButton}
        />
      )}
    </View>
  );
}

function SoundToggle({ uri }: { uri: string }) {
  const { accent } = useTheme();
  const { viewRef, phase, toggle } = useSound(uri, { loop: true });
  return (
    <View ref={viewRef} collapsable={false}>
      <SoundButton phase={phase} color={accent} onPress={toggle} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-evenly', marginTop: space.xs },
  picture: { width: MIN_TOUCH_SIZE - space.s, borderRadius: radius.card },
  gifLabel: { borderWidth: 1.5, borderRadius: space.xs, paddingHorizontal: space.xs },
  removeButton: { justifyContent: 'flex-start' },
});
