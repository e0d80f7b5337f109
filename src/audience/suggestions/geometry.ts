import { hp, wp } from '@/core/theme/size';
import { device } from '@/platform/device';

/** The width of one card. At the scroll offset `n * ITEM_WIDTH` the card with index `n` is in the middle. */
export const ITEM_WIDTH = Math.round(wp(375) * (device.os === 'ios' ? 0.72 : 0.74));
export const BACKDROP_HEIGHT = hp(812 * 0.65);
