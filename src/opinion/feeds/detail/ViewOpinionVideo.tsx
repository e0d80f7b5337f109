import { type RouteProp, useRoute } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { DurationLabel } from '@/core/media/tiles/PlayButton';
import { VideoPlayer } from '@/core/media/viewer/VideoPlayer';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { RouteParams } from '@/core/navigation/routes';
import { color } from '@/core/theme/color';
import { space } from '@/core/theme/size';
import { BlackPage } from '@/core/ui/BlackPage';
import { IconButton } from '@/core/ui/IconButton';
import { useScreenFocus } from '@/core/ui/useScreenFocus';
import { useInLanguage } from '@/i18n/i18n';
import { videoLength } from '../videoLength';

/** Opens a video in the phone's full-screen player. Closes when the user leaves the player. */
export function ViewOpinionVideo() {
  const { sond_video, sond_duration } = useRoute<RouteProp<RouteParams, 'ViewOpinionVideo'>>().params;
  const inLanguage = useInLanguage();
  const { goBack } = useAppNavigation();
  const closeButton = useScreenFocus();
  const { top, bottom } = useSafeAreaInsets();
  return (
    <BlackPage>
      <View style={[styles.bar, { marginTop: top }]}>
        <IconButton
          ref={closeButton}
          name="x"
          size={30}
          label={inLanguage('Fermer', 'Close')}
          color={color.white}
          onPress={goBack}
        />
      </View>
      <VideoPlayer
        uri={sond_video}
        loop
        isOutsideList
        onFullScreenLeft={goBack}
        whileLoading={<DurationLabel duration={videoLength(sond_duration)} />}
        style={[styles.video, { marginBottom: bottom }]}
      />
    </BlackPage>
  );
}

const styles = StyleSheet.create({ bar: { alignItems: 'flex-start', padding: space.s }, video: { flex: 1 } });
