import { requireNativeView } from 'expo';
import { type ImageErrorEventData, type ImageLoadEventData, type ImageProps, Image as ExpoImage } from 'expo-image';
import { Image, type NativeSyntheticEvent } from 'react-native';

export type PictureProps = Pick<
  ImageProps,
  | 'accessible'
  | 'accessibilityLabel'
  | 'cachePolicy'
  | 'contentFit'
  | 'contentPosition'
  | 'enforceEarlyResizing'
  | 'priority'
  | 'recyclingKey'
  | 'style'
  | 'testID'
> & {
  /** The address of a picture, or a picture that is bundled with the app. */
  source: { uri: string } | number | null;
  /** The duration of the fade-in, in milliseconds. */
  transition?: number;
  onLoad?: (event: ImageLoadEventData) => void;
  onError?: (event: ImageErrorEventData) => void;
};

const NativePicture = requireNativeView<
  Omit<PictureProps, 'source' | 'transition' | 'onLoad' | 'onError'> & {
    source: object[];
    transition?: { duration: number };
    onLoad?: (event: NativeSyntheticEvent<ImageLoadEventData>) => void;
    onError?: (event: NativeSyntheticEvent<ImageErrorEventData>) => void;
  }
>('ExpoImage');

/**
 * A faster version of expo-image's `Image`, whose wrapper components cost as much as ten texts. Call it as a function:
 * as a component, it would be another wrapper.
 */
export function renderPicture({ source, transition, onLoad, onError, ...picture }: PictureProps) {
  const resolved = typeof source === 'number' ? Image.resolveAssetSource(source) : source;
  return (
    <NativePicture
      {...picture}
      source={resolved ? [resolved] : []}
      transition={transition === undefined ? undefined : { duration: transition }}
      onLoad={onLoad && ((event) => onLoad(event.nativeEvent))}
      onError={onError && ((event) => onError(event.nativeEvent))}
    />
  );
}

/** The file of a picture that was shown before. If there is none, returns the address itself. */
export async function cachedPictureFile(uri: string): Promise<string> {
  const path = await ExpoImage.getCachePathAsync(uri).catch(() => null);
  return path ? `file://${path}` : uri;
}

/** Clears the library's memory and disk caches. Never rejects. */
export const clearPictureCache = () => Promise.allSettled([ExpoImage.clearMemoryCache(), ExpoImage.clearDiskCache()]);
