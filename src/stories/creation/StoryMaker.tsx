import { useIsFocused, useNavigation } from '@react-navigation/native';
import { isValidElement, type ReactElement, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { ModalCamera } from '@/core/media/camera/ModalCamera';
import { pickFromLibrary } from '@/core/media/pickFromLibrary';
import { useVideoStill } from '@/core/media/tiles/useVideoStill';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { type Glyph, Icon } from '@/core/ui/Icon';
import { Picture } from '@/core/ui/Picture';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useLatest } from '@/core/ui/useLatest';
import { useSending } from '@/core/ui/useSending';
import { useInLanguage } from '@/i18n/i18n';
import type { MediaFile } from '@/platform/mediaFile';
import { ModalAttachment } from './ModalAttachment';
import { ModalText } from './ModalText';
import { type ArrivedMedia, begunStories, createStory, draftWithMedia } from './storyDraft';

/** The four ways to begin a story, and the editors that finish it. */
export function StoryMaker() {
  const inLanguage = useInLanguage();
  const navigation = useNavigation();
  const { colors, highlight, danger, quiet } = useTheme();
  const { written, arrived } = begunStories();
  const [earlier] = useState(() => written.getState().text);
  const [open, setOpen] = useState<'camera' | 'text' | null>(null);
  // Pictures and videos may need a while to arrive. One that comes when another story is in hand waits for its end.
  const media = useStore(arrived);
  const shown = media.find(({ isWaiting }) => !isWaiting);
  const waiting = media.filter(({ isWaiting }) => isWaiting);
  const isFocused = useIsFocused();
  const isWriting = useLatest(open === 'text');
  const picking = useSending();
  const close = () => setOpen(null);

  const change = (next: (all: ArrivedMedia[]) => ArrivedMedia[]) => arrived.setState(next, true);
  const begin = (attachment: MediaFile, isShot: boolean) => {
    const isApart = isWriting.current || written.getState().text === earlier;
    const draft = draftWithMedia(attachment, written, isApart);
    change((all) => [...all, { draft, isShot, isWaiting: false }]);
  };
  const end = (one: ArrivedMedia) => change((all) => all.filter((other) => other !== one));
  const setWaiting = (one: ArrivedMedia, isWaiting: boolean) =>
    change((all) => all.map((other) => (other === one ? { ...one, isWaiting } : other)));

  function leave(one: ArrivedMedia) {
    if (!navigation.isFocused()) return; // a screen has come in front of it
    if (one.isShot || one.draft.getState().text.trim()) setWaiting(one, true);
    else end(one);
  }

  const handleOpenMediaPicker = (kind: 'image' | 'video') =>
    void picking.send(async () => {
      const attachment = await pickFromLibrary(kind);
      if (attachment) begin(attachment, false);
    });

  return (
    <View style={styles.tiles}>
      <Tile
        icon={{ name: 'camera' }}
        tint="#FF6F00"
        label={inLanguage('Caméra', 'Camera')}
        onPress={() => setOpen('camera')}
      />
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
      {waiting.length > 0 && (
        <View style={styles.waiting}>
          {waiting.map((one, place) => (
            <Tile
              key={place}
              icon={<Still story={one} />}
              tint={quiet}
              label={inLanguage('Reprendre', 'Go on')}
              onPress={() => setWaiting(one, false)}
            />
          ))}
        </View>
      )}
      <ModalText
        visible={open === 'text'}
        draft={written}
        onToggleModal={close}
        onCreate={() => {
          createStory(written);
          close();
        }}
      />
      {shown && (
        <ModalAttachment
          visible={isFocused && !open}
          draft={shown.draft}
          onToggleModal={() => end(shown)}
          onBack={() => leave(shown)}
          onCreate={() => {
            createStory(shown.draft);
            end(shown);
          }}
        />
      )}
      <ModalCamera visible={open === 'camera'} onToggleModal={close} onChangeAttachment={(shot) => begin(shot, true)} />
    </View>
  );
}

type TileProps = { icon: Glyph | ReactElement; tint: string; label: string; onPress: () => void };

function Tile({ icon, tint, label, onPress }: TileProps) {
  return (
    <Touch kind="solid" onPress={onPress} style={[styles.tile, { borderColor: tint }]}>
      {isValidElement(icon) ? icon : <Icon {...icon} size={40} color={tint} />}
      <Text type="note" weight="500" numberOfLines={1}>
        {label}
      </Text>
    </Touch>
  );
}

function Still({ story }: { story: ArrivedMedia }) {
  const { attachment } = story.draft.getState();
  const isVideo = attachment?.kind === 'video';
  const { still } = useVideoStill(isVideo ? attachment.uri : null, isVideo ? attachment.still : attachment?.uri);
  return <Picture uri={still} label="" ratio={1} style={styles.still} />;
}

const styles = StyleSheet.create({
  tiles: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-evenly',
    rowGap: space.m,
    paddingVertical: space.xl,
  },
  tile: {
    minWidth: '20%',
    paddingHorizontal: space.xs,
    minHeight: wp(85),
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.xs,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.card,
  },
  waiting: { width: '100%', flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-evenly', rowGap: space.m },
  still: { width: wp(40), borderRadius: radius.control },
});
