import type { ImageStyle } from 'expo-image';
import { type StyleProp, StyleSheet } from 'react-native';
import { radius } from '../theme/size';
import { Picture } from '../ui/Picture';
import { defaultPicture, type Person, pictureOf } from './person';

type Props = {
  person: Pick<Person, 'profile' | 'prof_picture' | 'user_civility'>;
  /** Replaces the default picture of a man or a woman. */
  placeholder?: number;
  style?: StyleProp<ImageStyle>;
};

/**
 * The round picture of a person, or a default picture if there is none or it can't be loaded. It fills its parent's
 * width by default.
 */
export function Avatar({ person, placeholder = defaultPicture(person), style }: Props) {
  return (
    <Picture
      uri={pictureOf(person)}
      placeholder={placeholder}
      label=""
      ratio={1}
      priority="high"
      style={[styles.round, style]}
    />
  );
}

const styles = StyleSheet.create({ round: { borderRadius: radius.round } });
