import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ModalCamera } from '@/core/media/camera/ModalCamera';
import { pickFromLibrary } from '@/core/media/pickFromLibrary';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { type Glyph, Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useSending } from '@/core/ui/useSending';
import { useInLanguage } from '@/i18n/i18n';
import { ModalAttachment } from './ModalAttachment';
import { ModalText } from './ModalText';
import { clearDraft, createDraft, handOver } from './storyDraft';

/** The four ways to begin a story, and the editors that finish it. */
export function StoryMaker() {
  const inLanguage = useInLanguage();
  const navigation = useNavigation();
  const { colors, highlight, danger } = useTheme();
  const [draft] = useState(createDraft);
  const [open, setOpen] = useState<'camera' | 'text' | 'attachment' | null>(null);
  const picking = useSending();
  const close = () => setOpen(null);

  const handleOpenMediaPicker = (kind: 'image' | 'video') =>
    void picking.send(async () => {
      const attachment = await pickFromLibrary(kind);
      if (!attachment) return;
      draft.setState({ attachment });
      setOpen('attachment');
    });

  const createStory = () => {
    handOver(draft);
    close();
  };

  const closeAttachment = () => {
    close();
    if (navigation.isFocused()) clearDraft(draft);
  };
  // Another screen has come in front, such as a message that was tapped: the editor closed, but nothing was thrown away.
  useFocusEffect(
    useCallback(() => {
      const { attachment } = draft.getState();
      if (attachment && attachment.kind !== 'audio') setOpen('attachment');
    }, [draft]),
  );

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
      <ModalText visible={open === 'text'} draft={draft} onToggleModal={close} onCreate={createStory} />
      <ModalAttachment
        visible={open === 'attachment'}
        draft={draft}
        onToggleModal={closeAttachment}
        onCreate={createStory}
      />
      <ModalCamera
        visible={open === 'camera'}
        onToggleModal={close}
        onChangeAttachment={(attachment) => draft.setState({ attachment })}
        onToggleModalAttachment={() => setOpen('attachment')}
      />
    </View>
  );
}

type TileProps = { icon: Glyph; tint: string; label: string; onPress: () => void };

function Tile({ icon, tint, label, onPress }: TileProps) {
  return (
    <Touch kind="solid" onPress={onPress} style={[styles.tile, { borderColor: tint }]}>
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
