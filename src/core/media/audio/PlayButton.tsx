import { useInLanguage } from '@/i18n/i18n';
import { IconButton } from '../../ui/IconButton';

type Props = { playing: boolean; onPress: () => void; color?: string };

export function PlayButton({ playing, onPress, color }: Props) {
  const inLanguage = useInLanguage();
  return (
    <IconButton
      set="Ionicons"
      name={playing ? 'pause' : 'play'}
      label={playing ? 'Pause' : inLanguage('Écouter', 'Play')}
      color={color}
      onPress={onPress}
    />
  );
}
