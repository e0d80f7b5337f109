import { type RouteProp, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PlayButton } from '@/core/media/tiles/PlayButton';
import { VideoPlayer } from '@/core/media/viewer/VideoPlayer';
import { VideoBar } from '@/core/media/viewer/VideoViewer';
import type { RouteParams } from '@/core/navigation/routes';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { BlackPage } from '@/core/ui/BlackPage';
import { Picture } from '@/core/ui/Picture';
import { lengthLabel } from './content';

/** A full-screen video of a conversation. It shows a thumbnail until the user presses play, and then loops. */
export function MessageVideo() {
  const { video_uri, video_height, video_thumbnail, video_duration } =
    useRoute<RouteProp<RouteParams, 'MessageVideo'>>().params;
  const { goBack } = useAppNavigation();
  const { bottom } = useSafeAreaInsets();
  const [startedUri, setStartedUri] = useState<string>();

  return (
    <BlackPage>
      <VideoBar title="Message" onBack={goBack} />
      <View style={[styles.stage, { marginBottom: bottom }]}>
        {startedUri === video_uri ? (
          <VideoPlayer uri={video_uri} loop isOutsideList style={[styles.player, { height: video_height || '100%' }]} />
        ) : (
          <>
            {!!video_thumbnail && (
              <Picture uri={video_thumbnail} label="" ratio="fromStyle" contentFit="contain" style={styles.thumbnail} />
            )}
            <PlayButton size={35} duration={lengthLabel(video_duration)} onPress={() => setStartedUri(video_uri)} />
          </>
        )}
      </View>
    </BlackPage>
  );
}

const styles = StyleSheet.create({
  stage: { flex: 1, justifyContent: 'center' },
  thumbnail: { position: 'absolute', height: '100%', backgroundColor: 'transparent' },
  player: { maxHeight: '100%' },
});
