import { Image } from 'expo-image';
import { create } from 'qrcode/lib/core/qrcode';
import { StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { radius, wp } from '@/core/theme/size';
import { picture_men } from '@/core/ui/assets';
import { Path, Svg } from '@/platform/svg';

/** The dark modules of a QR code as one SVG path. Each module is 1 wide and 1 high. */
function shapeOf(text: string) {
  // At lower levels, scanners can't correct for the modules that the avatar hides.
  const { size, data } = create(text, { errorCorrectionLevel: 'Q' }).modules;
  const squares = Array.from(data, (isDark, index) =>
    isDark ? `M${index % size} ${Math.floor(index / size)}h1v1h-1z` : '',
  );
  return { size, path: squares.join('') };
}

/** The empty border around the code, in modules. Scanners need it to find the code. */
const MARGIN = 4;

/** A QR code with the default avatar in its middle. It is dark on white in both themes, since many scanners need that. */
export function QrCode({ text }: { text: string }) {
  const { size, path } = shapeOf(text);
  const side = size + 2 * MARGIN;
  return (
    <View style={styles.code}>
      <Svg viewBox={`${-MARGIN} ${-MARGIN} ${side} ${side}`} width="100%" height="100%">
        <Path d={path} fill={color.black} />
      </Svg>
      <Image source={picture_men} accessibilityLabel="" style={styles.avatar} />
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
  avatar: { position: 'absolute', width: wp(54), aspectRatio: 1, borderWidth: 2, borderColor: color.white },
});
