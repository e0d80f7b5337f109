import { type DimensionValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { radius, space, wp } from '../../theme/size';
import { useTheme } from '../../theme/theme';
import { SoundButton } from './SoundButton';
import { SoundFailure } from './SoundFailure';
import { SoundTime } from './SoundTime';
import { Track } from './Track';
import { useSound } from './useSound';

type Props = {
  /** A local file or a remote address. Empty if there is no sound. */
  sond_audio: string | null | undefined;
  style?: StyleProp<ViewStyle>;
  /** The width of the progress bar. It shrinks if the time needs the space. */
  sliderWidth?: DimensionValue;
  loop?: boolean;
};

/** The player in composers. Its progress bar can't be dragged. */
export function SondAudio({ sond_audio, style, sliderWidth = '60%', loop }: Props) {
  const { fill, line, quiet } = useTheme();
  const { viewRef, phase, positionMs, lengthMs, toggle } = useSound(sond_audio, { loop });
  return (
    <View ref={viewRef} style={[styles.pill, { backgroundColor: fill }, style]}>
      <SoundButton phase={phase} onPress={toggle} />
      {phase === 'failed' ? (
        <SoundFailure />
      ) : (
        <>
          <SoundTime positionMs={positionMs} lengthMs={lengthMs} />
          <View style={[styles.bar, { width: sliderWidth }]}>
            <Track positionMs={positionMs} lengthMs={lengthMs} color={quiet} rest={line} />
          </View>
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    width: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: radius.round,
  },
  bar: { flexShrink: 1, marginLeft: wp(10), marginRight: space.l },
});
