import { renderPicture } from '@/platform/picture';
import { wp } from '../theme/size';
import { coins } from '../ui/assets';

/** Decorative: the amount beside it is read out. `size` is in pixels of the design. */
export const Coin = ({ size = 20 }: { size?: number }) =>
  renderPicture({ source: coins, accessibilityLabel: '', style: { width: wp(size), height: wp(size) } });
