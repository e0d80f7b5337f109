import { View } from 'react-native';
import { AudioPlayer } from '@/core/media/audio/AudioPlayer';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { useInLanguage } from '@/i18n/i18n';
import { styles } from './styles';

/** Replaces the text field while the comment's file is a sound. */
export function AudioPreview({ uri, onRemove }: { uri: string; onRemove: () => void }) {
  const { fill, danger } = useTheme();
  const inLanguage = useInLanguage();
  return (
    <View style={[styles.pill, { backgroundColor: fill }]}>
      <View style={styles.wide}>
        <AudioPlayer sond_audio={uri} isPreview />
      </View>
      <IconButton name="trash-2" color={danger} label={inLanguage('Supprimer', 'Delete')} onPress={onRemove} />
    </View>
  );
}
