import { renderPicture, type PictureProps } from '@/platform/picture';
import type { ReactionType } from '../records/opinions';
import { prefersReducedMotion } from '../theme/motion';
import { reactionGifs, reactionPictures } from '../ui/pictureSets';
import { lowerCased } from './reactionTypes';

type Props = { type: ReactionType; size: number; isMoving?: boolean; style?: PictureProps['style'] };

/** The icon of a reaction. Screen readers skip it, so label the control that contains it. */
export function ReactionPicture({ type, size, isMoving = false, style }: Props) {
  const pictures = isMoving && !prefersReducedMotion() ? reactionGifs : reactionPictures;
  // `renderPicture` isn't a component, since another one for each picture would slow down the feeds.
  return renderPicture({
    source: pictures[lowerCased(type)],
    contentFit: 'contain',
    accessibilityLabel: '',
    style: [{ width: size, height: size }, style],
  });
}
