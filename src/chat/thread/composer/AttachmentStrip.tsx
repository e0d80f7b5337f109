import { ScrollView, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { SondPictureAttachement } from '@/core/media/tiles/SondPictureAttachement';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { IconButton } from '@/core/ui/IconButton';
import { icons } from '@/core/ui/icons';
import { Spinner } from '@/core/ui/Spinner';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import type { ComposerStore, DraftFile } from './composerStore';

type Props = { composer: ComposerStore };

const TILE_SIZE = 50;

const pictureOf = ({ kind, uri, thumbnail }: DraftFile) => (kind === 'video' ? thumbnail : uri);

/** The files attached to the draft. */
export function AttachmentStrip({ composer }: Props) {
  const inLanguage = useInLanguage();
  const { fill, accent, danger } = useTheme();
  const files = useStore(composer.store, (state) => state.files).filter(({ isVoice }) => !isVoice);
  if (files.length === 0) return null;

  const pictures = files.map((file) => ({ uri: pictureOf(file) }));
  return (
    <View>
      <Compression composer={composer} />
      <ScrollView horizontal keyboardShouldPersistTaps="handled" contentContainerStyle={styles.strip}>
        {files.map((file, index) => (
          <View
            // A file may be attached twice. Counted from the end, a key stays when an earlier copy is removed.
            key={`${file.uri} ${files.slice(index).filter(({ uri }) => uri === file.uri).length}`}
            style={[styles.file, { backgroundColor: fill }]}
          >
            {file.kind === 'image' || file.kind === 'video' ? (
              <SondPictureAttachement
                sond_picture={pictureOf(file)}
                attachments={pictures}
                width={TILE_SIZE}
                height={TILE_SIZE}
                style={styles.tile}
              />
            ) : (
              <View style={styles.named}>
                <Icon {...(file.kind === 'audio' ? icons.sound : { name: 'file-text' })} size={22} color={accent} />
                <Text numberOfLines={1} style={styles.name}>
                  {file.name}
                </Text>
              </View>
            )}
            <IconButton
              name="trash-2"
              size={18}
              color={danger}
              label={inLanguage(`Retirer ${file.name}`, `Remove ${file.name}`)}
              onPress={() => composer.removeAttachment(file)}
            />
          </View>
        ))}
      </ScrollView>
    </View>
  );
}

function Compression({ composer }: Props) {
  const text = useText();
  const { quiet } = useTheme();
  const percent = useStore(composer.store, (state) => (state.compressing.length > 0 ? state.percent : null));
  if (percent === null) return null;
  return (
    <View style={styles.compression}>
      <Spinner size="small" label={text('oneToOneMessage:compressing')} />
      <Text type="note" color={quiet} style={styles.percent}>
        {percent > 0 && `${percent}% `}
        {text('oneToOneMessage:compressing')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { gap: space.s, paddingHorizontal: space.screenEdge, paddingTop: space.s },
  file: { flexDirection: 'row', alignItems: 'center', minHeight: TILE_SIZE, borderRadius: radius.card },
  tile: { borderRadius: radius.card },
  named: { flexDirection: 'row', alignItems: 'center', gap: space.s, paddingLeft: space.m },
  name: { maxWidth: wp(240) },
  compression: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.screenEdge,
    paddingTop: space.s,
  },
  percent: { fontVariant: ['tabular-nums'] },
});
