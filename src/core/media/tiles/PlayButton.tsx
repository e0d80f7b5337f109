import { StyleSheet, View } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { color } from '../../theme/color';
import { radius, space, wp } from '../../theme/size';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touch } from '../../ui/Touch';

type Props = {
  /** Shown under the button. */
  duration: string | null;
  /** The size of the icon, before it is scaled to the screen. */
  size?: number;
  onPress: () => void;
};

/** The play button on a video's thumbnail. */
export function PlayButton({ duration, size = 30, onPress }: Props) {
  const play = useInLanguage()('Lire la vidéo', 'Play the video');
  return (
    <View style={styles.column}>
      <Touch aria-label={duration ? `${play}, ${duration}` : play} onPress={onPress} style={styles.disc}>
        <Icon set="Ionicons" name="play" size={size} color={color.white} style={styles.icon} />
      </Touch>
      <DurationLabel duration={duration} />
    </View>
  );
}

export function DurationLabel({ duration }: Pick<Props, 'duration'>) {
  if (!duration) return null;
  return (
    <Text aria-hidden type="note" weight="700" color={color.dark} style={styles.badge}>
      {duration}
    </Text>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: 'center', gap: space.xs },
  disc: {
    aspectRatio: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: space.s,
    borderRadius: radius.round,
    backgroundColor: '#00000066',
  },
  icon: { left: wp(2) }, // a triangle looks centred if it is a little to the right
  badge: {
    paddingHorizontal: space.s,
    borderRadius: radius.card,
    overflow: 'hidden',
    backgroundColor: color.white,
    fontVariant: ['tabular-nums'],
  },
});
