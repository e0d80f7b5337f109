import { Image } from 'expo-image';
import type { PictureProps } from './picture';

export const drawPicture = (props: PictureProps) => <Image {...props} />;
