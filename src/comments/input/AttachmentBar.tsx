import { useState } from 'react';
import { View } from 'react-native';
import { ModalCamera } from '@/core/media/camera/ModalCamera';
import { compressMedia } from '@/core/media/compressMedia';
import { pickSound } from '@/core/media/pickSound';
import { session } from '@/core/session/session';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { Picture } from '@/core/ui/Picture';
import { useInLanguage } from '@/i18n/i18n';
import type { MediaFile } from '@/platform/mediaFile';
import { pickFile, pickMedia } from '@/platform/picker';
import type { Draft } from './draft';
import { styles } from './styles';

const LONGEST_VIDEO_SECONDS = 3600;

type Props = {
  draft: Draft;
  offersPoll: boolean;
  onChange: (change: Partial<Draft>) => void;
  /** A percent, or none when it is over. */
  onCompressing: (percent?: number) => void;
};

export function AttachmentBar({ draft: { file, choices }, offersPoll, onChange, onCompressing }: Props) {
  const { quiet, accent, danger } = useTheme();
  const say = useInLanguage();
  const [isCameraOpen, setCameraOpen] = useState(false);

  async function fromGallery() {
    const signal = session.signal();
    const picked = await pickMedia({ kind: 'all', maxSeconds: LONGEST_VIDEO_SECONDS });
    if (!picked || picked.mimeType === 'image/gif') return picked;
    onCompressing(0);
    const onProgress = (fraction: number) => onCompressing(Math.round(fraction * 100));
    return compressMedia(picked, { signal, onProgress }).finally(() => onCompressing());
  }

  async function attach(pick: () => Promise<MediaFile | null>) {
    const signal = session.signal();
    const picked = await pick().catch(() => null);
    if (picked && !signal.aborted) onChange({ file: picked });
  }

  return (
    <>
      <View style={styles.line}>
        <IconButton
          name="camera"
          color={quiet}
          label={say('Appareil photo', 'Camera')}
          onPress={() => setCameraOpen(true)}
        />
        <IconButton
          name="image"
          color={quiet}
          label={say('Galerie', 'Gallery')}
          onPress={() => void attach(fromGallery)}
        />
        <IconButton
          set="MaterialIcons"
          name="multitrack-audio"
          color={quiet}
          label={say('Fichier audio', 'Audio file')}
          onPress={() => void attach(pickSound)}
        />
        <IconButton
          set="MaterialIcons"
          name="gif"
          color={quiet}
          label="GIF"
          onPress={() => void attach(() => pickFile('image/gif'))}
        />
        {offersPoll && (
          <IconButton
            set="MaterialCommunityIcons"
            name="format-list-bulleted-square"
            color={choices ? accent : quiet}
            label={choices ? say('Retirer le sondage', 'Remove the poll') : say('Ajouter un sondage', 'Add a poll')}
            onPress={() => onChange({ choices: choices ? undefined : ['', ''] })}
          />
        )}
      </View>
      {file && file.kind !== 'audio' && (
        <View style={styles.line}>
          <Picture uri={file.still ?? file.uri} label={file.name} ratio={null} style={styles.slot} />
          <IconButton
            name="x-circle"
            color={danger}
            label={say('Retirer le fichier', 'Remove the file')}
            onPress={() => onChange({ file: undefined })}
          />
        </View>
      )}
      <ModalCamera
        visible={isCameraOpen}
        onToggleModal={() => setCameraOpen(false)}
        onChangeAttachment={(capture) => onChange({ file: capture })}
      />
    </>
  );
}
