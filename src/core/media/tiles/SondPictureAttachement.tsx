import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { Picture } from '../../ui/Picture';
import { Touch } from '../../ui/Touch';
import { pictureLabel } from '../viewer/pictureLabel';
import { PictureViewer, type ViewedPicture } from '../viewer/PictureViewer';
import type { Tile } from './tile';

type Props = Tile & {
  sond_picture: string | null | undefined;
  /** The pictures that the viewer pages through. If `sond_picture` is not among them, the viewer shows it alone. */
  attachments?: ViewedPicture[];
};

const GAP = 2;

/** A picture that opens the viewer. */
export function SondPictureAttachement({ sond_picture, attachments = [], width, height, style }: Props) {
  const inLanguage = useInLanguage();
  const [isOpen, setOpen] = useState(false);
  const index = attachments.findIndex(({ uri }) => uri === sond_picture);
  const pictures = index < 0 ? [{ uri: sond_picture }] : attachments;
  const start = Math.max(index, 0);

  return (
    <>
      <Touch
        pressEffect="dim"
        aria-label={pictureLabel(inLanguage, start, pictures.length)}
        onPress={() => setOpen(true)}
        style={[styles.tile, { width, height }]}
      >
        <Picture uri={sond_picture} label="" ratio="fromStyle" style={[styles.picture, style]} />
      </Touch>
      {isOpen && <PictureViewer pictures={pictures} start={start} onClose={() => setOpen(false)} />}
    </>
  );
}

const styles = StyleSheet.create({
  tile: { padding: GAP / 2 },
  picture: { flex: 1 },
});
