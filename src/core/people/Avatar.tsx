import { Image, type ImageStyle } from 'expo-image';
import { useState } from 'react';
import { type StyleProp, StyleSheet } from 'react-native';
import { quick } from '../theme/motion';
import { radius } from '../theme/size';
import { useTheme } from '../theme/theme';
import { defaultPicture, type Person, pictureOf } from './person';

type Props = {
  person: Pick<Person, 'profile' | 'prof_picture' | 'user_civility'>;
  /** In place of the default man or woman. */
  holder?: number;
  /** It fills its frame unless told otherwise. */
  style?: StyleProp<ImageStyle>;
};

/** The picture of a person, round. One that can't be loaded counts as none. */
export function Avatar({ person, holder = defaultPicture(person), style }: Props) {
  const { fill } = useTheme();
  const picture = pictureOf(person);
  const [broken, setBroken] = useState<string | null>(null);
  return (
    <Image
      source={picture && picture !== broken ? picture : holder}
      onError={() => setBroken(picture)}
      contentFit="cover"
      cachePolicy="memory-disk"
      priority="high"
      recyclingKey={picture}
      transition={quick}
      accessibilityLabel=""
      style={[styles.picture, { backgroundColor: fill }, style]}
    />
  );
}

const styles = StyleSheet.create({
  picture: { width: '100%', aspectRatio: 1, borderRadius: radius.round },
});
