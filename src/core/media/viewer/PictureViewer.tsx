import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useInLanguage } from '@/i18n/i18n';
import { isRemote } from '@/platform/isRemote';
import { color } from '../../theme/color';
import { space } from '../../theme/size';
import { IconButton } from '../../ui/IconButton';
import { Text } from '../../ui/Text';
import { DownloadButton } from '../DownloadButton';
import { downloadFileLibrary, saveToLibraryAsync } from '../downloadFileLibrary';
import { type Entrance, FullScreen } from '../FullScreen';
import { useShareIntentContext } from '../ShareIntentProvider';
import { TopControls } from '../TopControls';
import type { ViewedPicture } from './PicturePage';
import { PicturePager } from './PicturePager';

export type { ViewedPicture };

type Props = {
  pictures: ViewedPicture[];
  /** The index of the picture that is shown first. */
  start?: number;
  entrance?: Entrance;
  /** Shown at the bottom. */
  caption?: string;
  /** Replaces the usual download of the current picture. It must show the result to the user. */
  onDownload?: (uri: string) => Promise<void>;
  onClose: () => void;
};

const save = (uri: string) => (isRemote(uri) ? downloadFileLibrary(uri) : saveToLibraryAsync(uri));

/** A full-screen viewer with swiping, zoom and download. It is open while it is mounted. */
export function PictureViewer({ pictures, start = 0, entrance, caption, onDownload = save, onClose }: Props) {
  const inLanguage = useInLanguage();
  const { bottom } = useSafeAreaInsets();
  const [opened] = useState(pictures); // a reload of the list must not change the shown picture
  const [shown, setShown] = useState(start);
  const uri = opened[shown]?.uri;
  useCloseOnShare(onClose);

  return (
    <FullScreen label={inLanguage('Photo en plein écran', 'Full-screen picture')} entrance={entrance} onClose={onClose}>
      <PicturePager pictures={opened} shown={shown} onTurn={setShown} />
      <TopControls>
        <IconButton
          set="Ionicons"
          name="close-circle"
          size={32}
          color={color.white}
          label={inLanguage('Fermer', 'Close')}
          onPress={onClose}
        />
        {!!uri && <DownloadButton uri={uri} onDownload={onDownload} size={28} color={color.white} />}
      </TopControls>
      {!!caption && (
        <View style={[styles.foot, { paddingBottom: bottom + space.l }]}>
          <Text type="heading" weight="400" color={color.white} numberOfLines={6}>
            {caption}
          </Text>
        </View>
      )}
    </FullScreen>
  );
}

/** Closes the viewer when another app shares content: the screen for that content would open behind the viewer. */
function useCloseOnShare(onClose: () => void) {
  const { shareIntent } = useShareIntentContext();
  const [initialIntent] = useState(shareIntent);
  const hasChanged = shareIntent !== initialIntent;
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (hasChanged) close();
  }, [hasChanged]);
}

const styles = StyleSheet.create({
  foot: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingTop: space.l,
    paddingHorizontal: space.screenEdge,
    backgroundColor: '#00000099',
    pointerEvents: 'none',
  },
});
