import { type DimensionValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { color } from '../../theme/color';
import { radius, space, wp } from '../../theme/size';
import { LightLook } from '../../theme/theme';
import { SoundButton } from './SoundButton';
import { SoundFailure } from './SoundFailure';
import { SoundTime } from './SoundTime';
import { Track } from './Track';
import { useSound } from './useSound';

type Props = {
  /** A file of the phone or a web address; empty for none. */
  sond_audio: string | null | undefined;
  style?: StyleProp<ViewStyle>;
  /** The bar gives way where the time needs the room. */
  sliderWidth?: DimensionValue;
  loop?: boolean;
};

/** The composers' player: light in both themes, and its bar only shows. */
export function SondAudio({ sond_audio, style, sliderWidth = '60%', loop }: Props) {
  const { frame, phase, atMs, lengthMs, toggle } = useSound(sond_audio, { loop });
  return (
    <LightLook>
      <View ref={frame} style={[styles.pill, style]}>
        <SoundButton phase={phase} onPress={toggle} />
        {phase === 'failed' ? (
          <SoundFailure />
        ) : (
          <>
            <SoundTime atMs={atMs} lengthMs={lengthMs} />
            <View style={[styles.bar, { width: sliderWidth }]}>
              <Track atMs={atMs} lengthMs={lengthMs} color="gray" />
            </View>
          </>
        )}
      </View>
    </LightLook>
  );
}

const styles = StyleSheet.create({
  pill: {
    width: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: radius.round,
    backgroundColor: color.gray,
  },
  bar: { flexShrink: 1, marginLeft: wp(10), marginRight: space.l },
});
