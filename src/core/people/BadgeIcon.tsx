import { StyleSheet } from 'react-native';
import { PlainImage, PlainView, bundledImage } from '@/platform/plain';
import type { BadgeFamily } from '../records/profile';
import { radius, wp } from '../theme/size';
import { badgeIcon } from './badges';

type Props = {
  family: BadgeFamily;
  value: string | null | undefined;
  /** In units of the design, which is 375 wide. */
  size: number;
  /** The border colour of the white badge, which has no border by default and is invisible on a white background. */
  borderColor?: string;
};

/** A badge: a picture, or a square in the selected colour. */
export function BadgeIcon({ family, value, size, borderColor }: Props) {
  const icon = badgeIcon(family, value);
  const square = { width: wp(size), aspectRatio: 1, flexShrink: 1 };
  if (icon === undefined) return null;
  if (typeof icon === 'string') {
    const border = value === 'white' && borderColor !== undefined && { borderWidth: 1, borderColor: borderColor };
    return <PlainView style={[styles.color, square, { backgroundColor: icon }, border]} />;
  }
  return <PlainImage {...bundledImage(icon)} style={[square, styles.picture]} />;
}

const styles = StyleSheet.create({
  color: { borderRadius: radius.control },
  picture: { height: 'auto' }, // otherwise it has the height of the image file
});
