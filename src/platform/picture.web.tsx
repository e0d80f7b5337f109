import { Image } from 'expo-image';
import type { PictureProps } from './picture';

export const renderPicture = (props: PictureProps) => <Image {...props} />;

export const cachedPictureFile = async (uri: string) => uri;

/** The app can't clear a browser's cache. */
export const clearPictureCache = async () => {};
