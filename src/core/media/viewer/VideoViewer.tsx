import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { color } from '../../theme/color';
import { space, MIN_TOUCH_SIZE } from '../../theme/size';
import { BackButton } from '../../ui/BackButton';
import { Text } from '../../ui/Text';
import { FullScreen } from '../FullScreen';
import { VideoPlayer } from './VideoPlayer';

const TITLE = 'Video'; // the same in both languages

/** A full-screen video player, open while it is mounted. */
export function VideoViewer({ uri, onClose }: { uri: string; onClose: () => void }) {
  const { bottom } = useSafeAreaInsets();
  return (
    <FullScreen label={TITLE} onClose={onClose}>
      <VideoBar title={TITLE} onBack={onClose} />
      <VideoPlayer uri={uri} isOutsideList style={[styles.video, { marginBottom: bottom }]} />
    </FullScreen>
  );
}

/** The title bar above a video. It doesn't overlap the video, since the system's controls use the corners. */
export function VideoBar({ title, onBack }: { title: string; onBack: () => void }) {
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.bar, { marginTop: top }]}>
      <BackButton color={color.white} onPress={onBack} />
      <Text role="heading" type="lead" weight="700" color={color.white} style={styles.title}>
        {title}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', padding: space.xs },
  title: { flex: 1, marginRight: MIN_TOUCH_SIZE, textAlign: 'center' },
  video: { flex: 1 },
});
