import { hp, wp } from '@/core/theme/size';
import { device } from '@/platform/device';

export const SCREEN_WIDTH = wp(375);
/** Of one person in the carousel: the one at place `n` is in the middle when it has scrolled by `n` of them. */
export const ITEM_WIDTH = Math.round(SCREEN_WIDTH * (device.os === 'ios' ? 0.72 : 0.74));
export const BACKDROP_HEIGHT = hp(812 * 0.65);
