import { StyleSheet } from 'react-native';
import { PlainImage, PlainView, bundledImage } from '@/platform/plain';
import type { BadgeFamily } from '../records/profile';
import { radius, wp } from '../theme/size';
import { badgeIcon } from './badges';

type Props = {
  family: BadgeFamily;
  value: string | null | undefined;
  /** On the design canvas. */
  size: number;
  /** Around a white square, which can't be seen on a white ground. */
  edge?: string;
};

/** One badge: a picture, or a square of the chosen colour. */
export function BadgeIcon({ family, value, size, edge }: Props) {
  const icon = badgeIcon(family, value);
  const square = { width: wp(size), aspectRatio: 1, flexShrink: 1 };
  if (icon === undefined) return null;
  if (typeof icon === 'string') {
    const border = value === 'white' && edge !== undefined && { borderWidth: 1, borderColor: edge };
    return <PlainView style={[styles.color, square, { backgroundColor: icon }, border]} />;
  }
  return <PlainImage {...bundledImage(icon)} style={[square, styles.picture]} />;
}

const styles = StyleSheet.create({
  color: { borderRadius: radius.control },
  picture: { height: 'auto' }, // not its own
});
