import { StyleSheet, View } from 'react-native';
import { formatDate } from '@/core/format/dates';
import { AudioPlayer } from '@/core/media/audio/AudioPlayer';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { useLanguage, useText } from '@/i18n/i18n';
import type { SoundClip } from './media';

/** A sound with its title. The title of every recording is "voice note", so the publishing date is shown instead. */
export function OpinionSound({ sound: { uri, title }, publishedAt }: { sound: SoundClip; publishedAt: string }) {
  const text = useText();
  const language = useLanguage();
  const { accent } = useTheme();
  const extension = /\.\w+$/.exec(uri)?.[0] ?? '';
  const label =
    title === 'voice note'
      ? `${text('opinion:voiceNote')} ${formatDate(publishedAt, 'DDMMYYYY HH:mm', language)}${extension}`
      : title;

  return (
    <View style={styles.block}>
      {!!label && (
        <Text weight="500" color={accent} numberOfLines={2}>
          {label}
        </Text>
      )}
      <AudioPlayer sond_audio={uri} />
    </View>
  );
}

const styles = StyleSheet.create({ block: { paddingHorizontal: space.screenEdge, paddingBottom: space.s } });
