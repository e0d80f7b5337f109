/**
 * The pictures bundled with the app. Sets, such as the badges, are in `pictureSets.ts`, which isn't loaded at the
 * start. The assets folder lists the content, size and licence of each file.
 */

// The app's own logos
export const vokari: number = require('@/assets/images/vokari.png');
export const vokari_text: number = require('@/assets/images/vokari_text.png');
export const vokari_text_lite: number = require('@/assets/images/vokari_text_lite.png');
export const icon_android: number = require('@/assets/icon_android.png');
export const icon_vokari_gris: number = require('@/assets/icon_vokari_gris.png');
export const icon_ios: number = require('@/assets/icon_ios.png');
export const foot: number = require('@/assets/images/foot.png');

// Placeholders and backgrounds
export const picture_men: number = require('@/assets/picture_men.jpeg');
export const picture_women: number = require('@/assets/picture_women.jpeg');
export const background_opinion: number = require('@/assets/background_opinion.jpg');
export const cover_holder: number = require('@/assets/images/cover_holder.png');
export const img_holder: number = require('@/assets/images/img_holder.png');
export const bg_one_to_one: number = require('@/assets/bg_one_to_one.png');

// Icons
export const verified: number = require('@/assets/images/verified.png');
export const premium: number = require('@/assets/images/premium.png');
export const coins: number = require('@/assets/coins/coins.png');
export const cadeau_icon: number = require('@/assets/badge/cadeau_icon.png');
export const google_icon: number = require('@/assets/images/google_icon.png');
export const microsoft_icon: number = require('@/assets/images/microsoft_icon.png');
export const apple_white: number = require('@/assets/images/apple_white.png');
export const galerie: number = require('@/assets/images/galerie.png');
export const video_galerie: number = require('@/assets/images/video_galerie.png');
export const take_picture: number = require('@/assets/images/take_picture.png');
