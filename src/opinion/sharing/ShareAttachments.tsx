import { StyleSheet, View } from 'react-native';
import { AudioPlayer } from '@/core/media/audio/AudioPlayer';
import { attachSound } from '@/core/media/attachSound';
import { attachFile } from '@/core/media/pendingFiles';
import { ArrivingFiles } from '@/core/media/ArrivingFiles';
import { color } from '@/core/theme/color';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { IconButton } from '@/core/ui/IconButton';
import { icons } from '@/core/ui/icons';
import { Picture } from '@/core/ui/Picture';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import type { MediaFile } from '@/platform/mediaFile';
import { pickMedia } from '@/platform/picker';
import { hasRoomFor, MAX_ATTACHMENTS } from './shareDraft';

/** In seconds. A re-share has no limit for videos. */
const ANY_LENGTH = 86_400;

type Props = {
  /** The key of the draft. It identifies the form to `attachFile`. */
  form: string;
  attachments: MediaFile[];
  onAdd: (file: MediaFile) => void;
  onRemove: (file: MediaFile) => void;
};

/** The attachments of a re-share, and the buttons that add them. */
export function ShareAttachments({ form, attachments, onAdd, onRemove }: Props) {
  const inLanguage = useInLanguage();
  const { danger, highlight, line } = useTheme();
  const sound = attachments.find(({ kind }) => kind === 'audio');
  const pictures = attachments.filter((file) => file !== sound);
  const maxPictures = MAX_ATTACHMENTS - (sound ? 1 : 0);

  function pick(kind: 'image' | 'video' | 'audio') {
    if (!hasRoomFor(kind, attachments)) return;
    if (kind === 'audio') return void attachSound({ form }, onAdd);
    void attachFile(
      { form, kind: 'media' },
      (onChosen) => pickMedia({ kind, maxSeconds: ANY_LENGTH }, onChosen),
      onAdd,
    );
  }

  return (
    <>
      {pictures.length > 0 && (
        <View style={styles.pictures}>
          {pictures.map((file, index) => (
            <Thumbnail
              key={file.uri}
              file={file}
              position={`${index + 1}/${maxPictures}`}
              onRemove={() => onRemove(file)}
            />
          ))}
        </View>
      )}
      {sound && (
        <View style={styles.sound}>
          <View style={styles.player}>
            <AudioPlayer sond_audio={sound.uri} isPreview />
          </View>
          <IconButton
            name="x-circle"
            color={danger}
            label={inLanguage('Retirer le son', 'Remove the sound')}
            onPress={() => onRemove(sound)}
          />
        </View>
      )}
      <ArrivingFiles form={form} />
      <View style={[styles.pickers, { borderColor: line }]}>
        <IconButton
          name="image"
          color={color.success}
          label={inLanguage('Ajouter une photo', 'Add a picture')}
          onPress={() => pick('image')}
        />
        <IconButton
          name="film"
          color={danger}
          label={inLanguage('Ajouter une vidéo', 'Add a video')}
          onPress={() => pick('video')}
        />
        <IconButton
          {...icons.sound}
          color={highlight}
          label={inLanguage('Ajouter un son', 'Add a sound')}
          onPress={() => pick('audio')}
        />
      </View>
    </>
  );
}

function Thumbnail({ file, position, onRemove }: { file: MediaFile; position: string; onRemove: () => void }) {
  const inLanguage = useInLanguage();
  const { danger } = useTheme();
  const isVideo = file.kind === 'video';
  const name = `${isVideo ? inLanguage('Vidéo', 'Video') : inLanguage('Photo', 'Picture')} ${position}`;
  return (
    <View style={styles.thumbnail}>
      <Picture uri={isVideo ? file.thumbnail : file.uri} label={name} ratio={1} style={styles.picture} />
      <Touch aria-label={`${inLanguage('Retirer', 'Remove')} ${name}`} onPress={onRemove} style={styles.remove}>
        <View style={styles.badge}>
          <Text type="note" color={color.white}>
            {position}
          </Text>
        </View>
        <Icon name="x-circle" size={22} color={danger} />
      </Touch>
    </View>
  );
}

const styles = StyleSheet.create({
  pictures: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.m },
  thumbnail: { width: wp(70) },
  picture: { borderRadius: radius.card },
  remove: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  badge: { paddingHorizontal: space.s, borderRadius: radius.round, backgroundColor: color.dark },
  sound: { flexDirection: 'row', alignItems: 'center' },
  player: { flex: 1 },
  pickers: { flexDirection: 'row', justifyContent: 'space-evenly', borderWidth: 1, borderRadius: radius.card },
});
