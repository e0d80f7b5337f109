import type { ImageStyle } from 'expo-image';
import { type StyleProp, StyleSheet } from 'react-native';
import { radius } from '../theme/size';
import { Picture } from '../ui/Picture';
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
  return (
    <Picture uri={pictureOf(person)} holder={holder} label="" ratio={1} priority="high" style={[styles.round, style]} />
  );
}

const styles = StyleSheet.create({ round: { borderRadius: radius.round } });
