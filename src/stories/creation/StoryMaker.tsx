import { useIsFocused, useNavigation } from '@react-navigation/native';
import { useEffect, useId, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { attachFromLibrary } from '@/core/media/attachFromLibrary';
import { ModalCamera } from '@/core/media/camera/ModalCamera';
import { ArrivingFiles } from '@/core/media/ArrivingFiles';
import { removePendingFiles } from '@/core/media/pendingFiles';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { type Glyph, Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useLatest } from '@/core/ui/useLatest';
import { useInLanguage } from '@/i18n/i18n';
import type { MediaFile } from '@/platform/mediaFile';
import { ModalAttachment } from './ModalAttachment';
import { ModalText } from './ModalText';
import { type ArrivedMedia, createDraft, createStory, draftWithMedia, isEmptyStory, returnCaption } from './storyDraft';

/** The buttons for the four kinds of stories, and their editors. */
export function StoryMaker() {
  const inLanguage = useInLanguage();
  const navigation = useNavigation();
  const { colors, highlight, danger } = useTheme();
  const [textStory] = useState(createDraft);
  const [open, setOpen] = useState<'camera' | 'text' | null>(null);
  // Picking may take a while. Media that arrives while another editor is open waits until that editor closes.
  const [arrived, setArrived] = useState<ArrivedMedia[]>([]);
  const [editedMedia] = arrived;
  /** A photo or video whose editor was closed with the back button. The camera button opens it again. */
  const [keptCapture, setKeptCapture] = useState<ArrivedMedia | null>(null);
  const isFocused = useIsFocused();
  const isWritingText = useLatest(open === 'text');
  /** Pictures and videos are chosen for this form, sounds for the text story. */
  const mediaForm = useId();
  useEffect(
    () => () => {
      removePendingFiles(mediaForm);
      removePendingFiles(textStory);
    },
    [mediaForm, textStory],
  );
  const closeTextOrCamera = () => setOpen(null);

  const addMedia = (attachment: MediaFile, { isFromCamera }: { isFromCamera: boolean }) => {
    const draft = draftWithMedia(attachment, textStory, { isWriting: isWritingText.current });
    setArrived((all) => [...all, { draft, isFromCamera }]);
  };
  const closeMedia = () => setArrived((all) => all.filter((media) => media !== editedMedia));

  /**
   * The back button closes the editor of a picture or video. A capture is kept for the camera button. The caption of
   * other media moves to the text story, if that is empty.
   */
  function handleBack(media: ArrivedMedia) {
    if (!navigation.isFocused()) return; // another screen covers this one: keep the draft
    closeMedia();
    if (media.isFromCamera) setKeptCapture(media);
    else if (isEmptyStory(textStory.getState())) textStory.setState({ text: media.draft.getState().text });
  }

  function openCamera() {
    if (!keptCapture) return setOpen('camera');
    setArrived((all) => [keptCapture, ...all]);
    setKeptCapture(null);
  }

  const handleOpenMediaPicker = (kind: 'image' | 'video') =>
    void attachFromLibrary(mediaForm, kind, (attachment) => addMedia(attachment, { isFromCamera: false }));

  return (
    <View style={styles.tiles}>
      <Tile icon={{ name: 'camera' }} tint="#FF6F00" label={inLanguage('Caméra', 'Camera')} onPress={openCamera} />
      <Tile
        icon={{ name: 'type' }}
        tint={highlight}
        label={inLanguage('Texte', 'Text')}
        onPress={() => setOpen('text')}
      />
      <Tile
        icon={{ name: 'image' }}
        tint={colors.success}
        label="Image"
        onPress={() => handleOpenMediaPicker('image')}
      />
      <Tile icon={{ name: 'video' }} tint={danger} label="Video" onPress={() => handleOpenMediaPicker('video')} />
      <ArrivingFiles form={mediaForm} style={styles.file} />
      <ModalText
        visible={open === 'text'}
        draft={textStory}
        onToggleModal={closeTextOrCamera}
        onCreate={() => {
          createStory(textStory);
          closeTextOrCamera();
        }}
      />
      {editedMedia && (
        <ModalAttachment
          visible={isFocused && !open}
          draft={editedMedia.draft}
          onToggleModal={() => {
            returnCaption(editedMedia, textStory);
            closeMedia();
          }}
          onBack={() => handleBack(editedMedia)}
          onCreate={() => {
            createStory(editedMedia.draft);
            closeMedia();
          }}
        />
      )}
      <ModalCamera
        visible={open === 'camera'}
        onToggleModal={closeTextOrCamera}
        onChangeAttachment={(capture) => addMedia(capture, { isFromCamera: true })}
      />
    </View>
  );
}

type TileProps = { icon: Glyph; tint: string; label: string; onPress: () => void };

function Tile({ icon, tint, label, onPress }: TileProps) {
  return (
    <Touch pressEffect="dim" onPress={onPress} style={[styles.tile, { borderColor: tint }]}>
      <Icon {...icon} size={40} color={tint} />
      <Text type="note" weight="500" numberOfLines={1}>
        {label}
      </Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  tiles: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-evenly',
    rowGap: space.m,
    paddingVertical: space.xl,
  },
  file: { flexBasis: '90%', flexGrow: 1, marginHorizontal: space.screenEdge }, // a row of its own
  tile: {
    width: '20%',
    minHeight: wp(85),
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.xs,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.card,
  },
});
