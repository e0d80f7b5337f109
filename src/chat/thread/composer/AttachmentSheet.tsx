import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { attachFile, type PendingFile } from '@/core/media/pendingFiles';
import { color } from '@/core/theme/color';
import { radius, space, wp } from '@/core/theme/size';
import { type Glyph, Icon } from '@/core/ui/Icon';
import { icons } from '@/core/ui/icons';
import { Sheet } from '@/core/ui/Sheet';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import type { MediaFile } from '@/platform/mediaFile';
import { type OnChosen, pickFile, pickMedia } from '@/platform/picker';
import { PickerCamera } from '../../attach/PickerCamera';
import type { ComposerStore } from './composerStore';

type Props = { open: boolean; onClose: () => void; composer: ComposerStore };

/** Lets the user attach files from the camera, the gallery or the phone's storage. */
export function AttachmentSheet({ open, onClose, composer }: Props) {
  const inLanguage = useInLanguage();
  const [isCameraOpen, setCameraOpen] = useState(false);

  function openCamera() {
    onClose();
    setCameraOpen(true);
  }

  /**
   * Returns a function that closes this sheet at its first call only. If the file is slow to arrive, the user may have
   * opened another sheet meanwhile, which a second call would close.
   */
  function closeOnce() {
    let isClosed = false;
    return () => {
      if (!isClosed) onClose();
      isClosed = true;
    };
  }

  /** A picture or video replaces a sound or document that is still arriving: a message can't contain both. */
  function attachMedia(getFile: (onChosen: OnChosen) => Promise<MediaFile | null>) {
    const replaces = ({ kind }: PendingFile) => kind !== 'media';
    void attachFile({ form: composer.store, kind: 'media', replaces }, getFile, composer.addCompressed);
  }

  function handleOpenMediaPicker() {
    const close = closeOnce();
    attachMedia((onChosen) => {
      const handleChosen = () => {
        close(); // the file itself may arrive much later
        onChosen();
      };
      return pickMedia({ kind: 'all', maxSeconds: Infinity }, handleChosen).finally(close);
    });
  }

  function pick(kind: 'audio' | 'document') {
    const close = closeOnce();
    void attachFile(
      { form: composer.store, kind, replaces: () => true },
      (onChosen) =>
        pickFile(kind === 'audio' ? 'audio/*' : '*/*', (name) => {
          close();
          onChosen(name);
        }),
      (file) => {
        composer.addFile({ ...file, kind });
        close(); // iOS doesn't report the choice before the file has arrived
      },
    );
  }

  return (
    <>
      <Sheet open={open} onClose={onClose} label={inLanguage('Joindre', 'Attach')}>
        <View style={styles.sources}>
          <Source icon={{ name: 'camera' }} name={inLanguage('Caméra', 'Camera')} onPress={openCamera} />
          <Source icon={{ name: 'image' }} name={inLanguage('Galérie', 'Gallery')} onPress={handleOpenMediaPicker} />
          <Source icon={icons.sound} name="Audio" onPress={() => pick('audio')} />
          <Source icon={{ name: 'file-text' }} name="Document" onPress={() => pick('document')} />
        </View>
      </Sheet>
      {isCameraOpen && (
        <PickerCamera
          onPicture={(photo) => attachMedia(() => Promise.resolve(photo))}
          onClose={() => setCameraOpen(false)}
        />
      )}
    </>
  );
}

type SourceProps = { icon: Glyph; name: string; onPress: () => void };

function Source({ icon, name, onPress }: SourceProps) {
  return (
    <Touch pressEffect="dim" onPress={onPress} aria-label={name} style={styles.source}>
      <View style={styles.disc}>
        <Icon {...icon} size={24} color={color.white} />
      </View>
      <Text type="label">{name}</Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  sources: { flexDirection: 'row', paddingHorizontal: space.s, paddingVertical: space.s },
  source: { flex: 1, alignItems: 'center', gap: space.s },
  disc: {
    width: wp(56),
    height: wp(56),
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: color.primary,
  },
});
