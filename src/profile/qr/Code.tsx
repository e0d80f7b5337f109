import { Image } from 'expo-image';
import { create } from 'qrcode/lib/core/qrcode';
import { StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { radius, wp } from '@/core/theme/size';
import { picture_men } from '@/core/ui/assets';
import { Path, Svg } from '@/platform/svg';

/** The dark modules as one shape, on a square whose side is their number. */
function shapeOf(text: string) {
  // With less, the picture in the middle hides more than a reader can make up for.
  const { size, data } = create(text, { errorCorrectionLevel: 'Q' }).modules;
  const squares = Array.from(data, (isDark, index) =>
    isDark ? `M${index % size} ${Math.floor(index / size)}h1v1h-1z` : '',
  );
  return { size, path: squares.join('') };
}

/** Free modules around the code, without which readers don't find it. */
const MARGIN = 4;

/** A text that phones read, with a picture in its middle. Many read dark on light only, whatever lies around it. */
export function Code({ text }: { text: string }) {
  const { size, path } = shapeOf(text);
  const side = size + 2 * MARGIN;
  return (
    <View style={styles.code}>
      <Svg viewBox={`${-MARGIN} ${-MARGIN} ${side} ${side}`} width="100%" height="100%">
        <Path d={path} fill={color.black} />
      </Svg>
      <Image source={picture_men} accessibilityLabel="" style={styles.picture} />
    </View>
  );
}

const styles = StyleSheet.create({
  code: {
    width: wp(200),
    aspectRatio: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.card,
    backgroundColor: color.white,
  },
  picture: { position: 'absolute', width: wp(54), aspectRatio: 1, borderWidth: 2, borderColor: color.white },
});
