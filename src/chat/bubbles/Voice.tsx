import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { soundKeys } from '@/core/cache/keys';
import { AudioPlayer } from '@/core/media/audio/AudioPlayer';
import { SoundButton } from '@/core/media/audio/SoundButton';
import { formatPosition } from '@/core/media/audio/SoundTime';
import { Track } from '@/core/media/audio/Track';
import { radius, space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { TouchArea } from '@/core/ui/TouchArea';
import { isRemote } from '@/platform/isRemote';
import { soundSeconds } from '@/platform/mediaInfo';
import type { MessageFile } from './content';
import { downloadQueued, limitConcurrency } from './limitConcurrency';

/** Reading the length of a sound needs an audio player, and phones have few. */
const queueLengthRead = limitConcurrency(2);

/** Messages don't contain the length of a sound, so it is read from the downloaded file, once in a session. */
const useSeconds = (address: string) =>
  useQuery({
    queryKey: soundKeys.length(address),
    async queryFn({ signal }) {
      const copy = isRemote(address) ? await downloadQueued(address, signal) : address;
      return queueLengthRead(() => soundSeconds(copy), signal);
    },
    enabled: !!address,
    staleTime: Infinity,
    retry: false,
  }).data;

/** A voice note or a sound file. Its audio player is created only when the user presses play. */
export function Voice({ file }: { file: MessageFile }) {
  const { accent, fill } = useTheme();
  const seconds = useSeconds(file.attach_url);
  const [isStarted, setStarted] = useState(false);
  if (isStarted) return <AudioPlayer sond_audio={file.attach_url} autoPlay />;

  const play = () => setStarted(true);
  return (
    <TouchArea onPress={play} style={[styles.pill, { backgroundColor: fill }]}>
      <SoundButton phase={file.attach_url ? 'paused' : 'empty'} onPress={play} color={accent} />
      <View style={styles.track}>
        <Track positionMs={0} lengthMs={0} color={accent} />
      </View>
      {!!seconds && (
        <Text type="note" style={styles.length}>
          {formatPosition(seconds * 1000)}
        </Text>
      )}
    </TouchArea>
  );
}

const styles = StyleSheet.create({
  pill: { flexDirection: 'row', alignItems: 'center', paddingRight: space.l, borderRadius: radius.round },
  track: { flex: 1 },
  length: { marginLeft: space.s },
});
