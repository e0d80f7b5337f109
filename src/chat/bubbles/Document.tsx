import { Image } from 'expo-image';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import * as kinds from '@/core/media/fileKinds';
import { withoutDirectionMarks } from '@/core/text/withoutDirectionMarks';
import { wp } from '@/core/theme/size';
import { documentPictures } from '@/core/ui/pictureSets';
import { Spinner } from '@/core/ui/Spinner';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { fileCache, openFile } from '@/platform/files';
import { isRemote } from '@/platform/isRemote';
import { mediaFile } from '@/platform/mediaFile';
import type { MessageFile } from './content';
import { downloadQueued } from './limitConcurrency';

const icons: [extensions: string[], icon: keyof typeof documentPictures][] = [
  [kinds.image_extensions, 'image_icon'],
  [kinds.audio_extensions, 'audio'],
  [kinds.video_extensions, 'video_icon'],
  [kinds.word_extensions, 'word_icon'],
  [['pdf'], 'pdf_icon'],
  [kinds.excel_extensions, 'excell_icon'],
  [kinds.powerpoint_extensions, 'pptx_icon'],
  [kinds.access_extensions, 'access_icon'],
  [['txt'], 'txt'],
];

const iconOf = (extension: string) =>
  documentPictures[icons.find(([extensions]) => extensions.includes(extension))?.[1] ?? 'file_icon'];

type Props = { file: MessageFile; isOwn: boolean; color: string };

/** A document with its icon and name. It is downloaded once, when first rendered, and opened from the file cache. */
export function Document({ file, isOwn, color }: Props) {
  const inLanguage = useInLanguage();
  const address = file.attach_url ?? '';
  const isLocal = isOwn && !isRemote(address); // another user's message must not open a file of this phone
  const [isFetching, setFetching] = useState(!isLocal);
  const fileName = file.attach_file_name && withoutDirectionMarks(file.attach_file_name);
  const { name, extension } = mediaFile(address, { name: fileName });
  // The server returns the name of a document as its extension.
  const title = fileName || withoutDirectionMarks(file.attach_extension || name);

  useEffect(() => {
    if (isLocal) return;
    const controller = new AbortController();
    const stopSpinner = () => controller.signal.aborted || setFetching(false);
    downloadQueued(address, controller.signal).then(stopSpinner, stopSpinner); // after a failure, a tap tries again
    return () => controller.abort();
  }, [address, isLocal]);

  async function downloadIfRemote() {
    if (isLocal) return address;
    setFetching(true);
    return fileCache.getOrDownload(address).finally(() => setFetching(false));
  }

  /** Opens a remote document too, from its copy on the phone. */
  async function openLocalFile() {
    try {
      await openFile(await downloadIfRemote(), fileName);
    } catch {
      showAlert('', inLanguage('Le document ne peut pas être ouvert.', 'The document cannot be opened.'));
    }
  }

  return (
    <Touch pressEffect="dim" busy={isFetching} onPress={() => void openLocalFile()} style={styles.row}>
      <View style={styles.iconBox}>
        {isFetching ? (
          <Spinner size="small" color={color} label={inLanguage('Chargement du document', 'Loading the document')} />
        ) : (
          <Image source={iconOf(extension)} contentFit="contain" accessibilityLabel="" style={styles.iconBox} />
        )}
      </View>
      <Text weight="700" color={color} numberOfLines={2} style={styles.name}>
        {title}
      </Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: wp(5), paddingHorizontal: wp(3) },
  iconBox: { width: wp(40), height: wp(50), alignItems: 'center', justifyContent: 'center' },
  name: { flexShrink: 1 },
});
