import { renderPicture } from '@/platform/picture';
import { wp } from '../theme/size';
import { coins } from '../ui/assets';

/** The picture of a coin. Screen readers skip it, since they read the amount beside it. */
export const Coin = ({ size = 20 }: { size?: number }) =>
  renderPicture({ source: coins, accessibilityLabel: '', style: { width: wp(size), height: wp(size) } });
