import type { ImageStyle } from 'expo-image';
import { type StyleProp, StyleSheet } from 'react-native';
import { radius } from '../theme/size';
import { Picture } from '../ui/Picture';
import { defaultPicture, type Person, pictureOf } from './person';

export type AvatarProps = {
  person: Pick<Person, 'profile' | 'prof_picture' | 'user_civility'>;
  /** Replaces the default picture of a man or a woman. */
  placeholder?: number;
  onLoad?: () => void;
  style?: StyleProp<ImageStyle>;
};

/**
 * The round picture of a person, or a default picture if there is none or it can't be loaded. It fills its parent's
 * width by default.
 */
export function Avatar({ person, placeholder = defaultPicture(person), onLoad, style }: AvatarProps) {
  return (
    <Picture
      uri={pictureOf(person)}
      placeholder={placeholder}
      label=""
      ratio={1}
      priority="high"
      onLoad={onLoad}
      style={[styles.round, style]}
    />
  );
}

const styles = StyleSheet.create({ round: { borderRadius: radius.round } });
