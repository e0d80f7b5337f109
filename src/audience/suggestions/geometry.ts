import { hp, wp } from '@/core/theme/size';
import { device } from '@/platform/device';

/** Of one person in the carousel: the one at place `n` is in the middle when it has scrolled by `n` of them. */
export const ITEM_WIDTH = Math.round(wp(375) * (device.os === 'ios' ? 0.72 : 0.74));
export const BACKDROP_HEIGHT = hp(812 * 0.65);
