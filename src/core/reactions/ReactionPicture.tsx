import { renderPicture, type PictureProps } from '@/platform/picture';
import type { ReactionType } from '../records/opinions';
import { prefersReducedMotion } from '../theme/motion';
import { reactionGifs, reactionPictures } from '../ui/pictureSets';
import { lowerCased } from './reactionTypes';

type Props = { type: ReactionType; size: number; isMoving?: boolean; style?: PictureProps['style'] };

/** It says nothing to a screen reader: what holds it does. */
export function ReactionPicture({ type, size, isMoving = false, style }: Props) {
  const pictures = isMoving && !prefersReducedMotion() ? reactionGifs : reactionPictures;
  return renderPicture({
    source: pictures[lowerCased(type)],
    contentFit: 'contain',
    accessibilityLabel: '',
    style: [{ width: size, height: size }, style],
  });
}
