import { View } from 'react-native';
import { useVoiceRecorder } from '@/core/media/audio/useVoiceRecorder';
import { showPermissionRequired } from '@/core/media/showPermissionRequired';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import type { MediaFile } from '@/platform/mediaFile';
import { styles } from './styles';

/** Records from the moment it is drawn. */
export function CommentAudio({ onEnd }: { onEnd: (note?: MediaFile) => void }) {
  const theme = useTheme();
  const say = useInLanguage();
  const { seconds, stop, discard } = useVoiceRecorder({
    startsAtOnce: true,
    keepsWhenLeft: true,
    onEnd(end) {
      if (end.how === 'refused') showPermissionRequired('recording');
      onEnd(end.how === 'kept' ? end.note : undefined);
    },
  });
  return (
    <>
      <View style={[styles.wide, styles.box, styles.line, { backgroundColor: theme.fill }]}>
        <Text style={{ color: theme.danger }}>●</Text>
        <Text style={styles.wide} role="timer">
          {seconds ? `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}` : '00:00'}
        </Text>
        <IconButton name="trash" color={theme.danger} label={say('Supprimer', 'Delete')} onPress={discard} />
      </View>
      <IconButton set="Ionicons" name="stop" color={theme.accent} label={say('Arrêter', 'Stop')} onPress={stop} />
    </>
  );
}
