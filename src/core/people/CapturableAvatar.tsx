import { useEffect, useState } from 'react';
import { Image, type ImageStyle, type StyleProp, StyleSheet } from 'react-native';
import { device } from '@/platform/device';
import { cachedPictureFile } from '@/platform/picture';
import { radius } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Avatar, type AvatarProps } from './Avatar';
import { pictureOf } from './person';

type Props = AvatarProps & { placeholder: number };

/** An `Avatar` that `captureView` can capture. */
export const CapturableAvatar = device.os === 'android' ? AndroidAvatar : Avatar;

/**
 * Expo-image keeps its pictures in the memory of the graphics chip, and a capture can't read them from there. So React
 * Native's own component shows the file that expo-image has cached.
 */
function AndroidAvatar({ person, placeholder, onLoad, style }: Props) {
  const { fill } = useTheme();
  const uri = pictureOf(person);
  const [source, setSource] = useState<{ uri: string } | number | undefined>(uri ? undefined : placeholder);
  useEffect(() => {
    if (uri) void cachedPictureFile(uri).then((file) => setSource({ uri: file }));
  }, [uri]);
  return (
    <Image
      source={source}
      fadeDuration={0}
      onLoad={onLoad}
      onError={() => setSource(placeholder)}
      style={[styles.round, { backgroundColor: fill }, style as StyleProp<ImageStyle>]}
    />
  );
}

const styles = StyleSheet.create({ round: { aspectRatio: 1, borderRadius: radius.round } });
