import { renderPicture } from '@/platform/picture';
import { wp } from '../theme/size';
import { coins } from '../ui/assets';

/** Stands beside an amount, which says all there is to say. `size` is on the design canvas. */
export const Coin = ({ size = 20 }: { size?: number }) =>
  renderPicture({ source: coins, accessibilityLabel: '', style: { width: wp(size), height: wp(size) } });
