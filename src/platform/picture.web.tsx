import { Image } from 'expo-image';
import type { PictureProps } from './picture';

export const renderPicture = (props: PictureProps) => <Image {...props} />;

/** What a browser keeps is its own. */
export const forgetPictures = async () => {};
