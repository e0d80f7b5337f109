import { useEffect, useEffectEvent, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { compress } from '@/platform/compressor';
import { type MediaFile, mediaFile } from '@/platform/mediaFile';
import { space } from '../../theme/size';
import { useTheme } from '../../theme/theme';
import { Dialog } from '../../ui/Dialog';
import { Text } from '../../ui/Text';

type Props = { video: MediaFile; onDone: (video: MediaFile) => void };

/** Makes a video smaller for as long as it is drawn, and tells how far that is. One that can't be stays as it is. */
export function VideoCompression({ video, onDone }: Props) {
  const { accent } = useTheme();
  const [percent, setPercent] = useState<number>();
  const [isPutAway, setPutAway] = useState(false);
  const done = useEffectEvent(onDone);

  useEffect(() => {
    const life = new AbortController();
    const onProgress = (fraction: number) => setPercent(Math.floor(fraction * 100));
    void compress('video', video.uri, { onProgress, signal: life.signal })
      .catch(() => video.uri)
      .then((uri) => !life.signal.aborted && done(uri === video.uri ? video : asCompressed(video, uri)));
    return () => life.abort();
  }, [video]);

  return (
    <Dialog
      open={percent !== undefined && !isPutAway}
      label="Compression"
      closesByTapBeside={false}
      onClose={() => setPutAway(true)}
    >
      <View style={styles.row}>
        <ActivityIndicator aria-hidden color={accent} />
        <Text type="lead" style={styles.text}>{`${percent}% compression...`}</Text>
      </View>
    </Dialog>
  );
}

/** The smaller copy is another file, maybe of another type; its length, shape and still are the same. */
function asCompressed(video: MediaFile, uri: string): MediaFile {
  const { mimeType, extension } = mediaFile(uri);
  return { ...video, uri, mimeType, extension, bytes: undefined };
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.l },
  text: { flexShrink: 1, fontVariant: ['tabular-nums'] },
});
