import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { pictureLabel } from '@/core/media/viewer/pictureLabel';
import { PictureViewer } from '@/core/media/viewer/PictureViewer';
import { radius } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Picture } from '@/core/ui/Picture';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import { fileCache } from '@/platform/files';
import { isRemote } from '@/platform/isRemote';
import type { MessageFile } from './content';
import { copyInTurn } from './turns';

type Props = {
  file: MessageFile;
  /** All of its message, for the viewer. */
  pictures: MessageFile[];
  side: number;
};

/** A picture, from the phone's copy once there is one. A press opens the viewer. */
export function MessageImage({ file, pictures, side }: Props) {
  const inLanguage = useInLanguage();
  const { fill } = useTheme();
  const [source, setSource] = useState<string>();
  const [isOpen, setOpen] = useState(false);
  const address = file.attach_url ?? '';
  const start = pictures.indexOf(file);

  useEffect(() => {
    const life = new AbortController();
    void fileCache
      .find(address)
      .catch(() => null)
      .then((copy) => {
        setSource(copy ?? address);
        if (!copy && isRemote(address)) copyInTurn(address, life.signal).catch(() => {}); // for the next time
      });
    return () => life.abort();
  }, [address]);

  return (
    <>
      <Touch
        kind="solid"
        aria-label={pictureLabel(inLanguage, start, pictures.length)}
        onPress={() => setOpen(true)}
        style={[styles.tile, { width: side, height: side, backgroundColor: fill }]}
      >
        {source !== undefined && <Picture uri={source} label="" ratio={1} priority="high" />}
      </Touch>
      {isOpen && (
        <PictureViewer
          pictures={pictures.map(({ attach_url }) => ({ uri: attach_url }))}
          start={start}
          onClose={() => setOpen(false)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({ tile: { borderRadius: radius.card, overflow: 'hidden' } });
