import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { pictureLabel } from '@/core/media/viewer/pictureLabel';
import { PictureViewer } from '@/core/media/viewer/PictureViewer';
import { radius } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Picture } from '@/core/ui/Picture';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import type { MessageFile } from './content';

type Props = {
  file: MessageFile;
  /** All pictures of the message, for the viewer. */
  pictures: MessageFile[];
  side: number;
};

/** A picture. A tap opens it in the viewer. */
export function MessageImage({ file, pictures, side }: Props) {
  const inLanguage = useInLanguage();
  const { fill } = useTheme();
  const [isOpen, setOpen] = useState(false);
  const index = pictures.indexOf(file);

  return (
    <>
      <Touch
        pressEffect="dim"
        aria-label={pictureLabel(inLanguage, index, pictures.length)}
        onPress={() => setOpen(true)}
        style={[styles.tile, { width: side, height: side, backgroundColor: fill }]}
      >
        <Picture uri={file.attach_url ?? ''} label="" ratio={1} priority="high" />
      </Touch>
      {isOpen && (
        <PictureViewer
          pictures={pictures.map(({ attach_url }) => ({ uri: attach_url }))}
          start={index}
          onClose={() => setOpen(false)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({ tile: { borderRadius: radius.card, overflow: 'hidden' } });
