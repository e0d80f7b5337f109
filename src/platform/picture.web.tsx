import { Image } from 'expo-image';
import type { PictureProps } from './picture';

export const renderPicture = (props: PictureProps) => <Image {...props} />;

/** The app can't clear a browser's cache. */
export const clearPictureCache = async () => {};
