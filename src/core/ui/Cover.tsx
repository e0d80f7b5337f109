import { StyleSheet, View } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { wp } from '../theme/size';
import { CameraButton } from './CameraButton';
import { Picture } from './Picture';
import { Touch } from './Touch';

type Props = {
  picture: string | null | undefined;
  /** The placeholder if there is no picture. */
  placeholder: number;
  /** Opens the full picture. */
  onPress: () => void;
  /** Changes the picture. Only given if the user may do that. */
  onEdit?: () => void;
};

const COVER_HEIGHT = wp(150);

/** The wide picture above a profile or an agora. */
export function Cover({ picture, placeholder, onPress, onEdit }: Props) {
  const inLanguage = useInLanguage();
  return (
    <View>
      <Touch
        pressEffect="dim"
        aria-label={inLanguage('Photo de couverture', 'Cover picture')}
        onPress={onPress}
        style={styles.frame}
      >
        <Picture
          uri={picture}
          placeholder={placeholder}
          label=""
          ratio="fromStyle"
          priority="high"
          style={styles.picture}
        />
      </Touch>
      {onEdit && (
        <CameraButton
          label={inLanguage('Modifier la photo de couverture', 'Edit the cover picture')}
          onPress={onEdit}
          style={styles.camera}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { height: COVER_HEIGHT, overflow: 'hidden' },
  picture: { height: wp(200) }, // the frame cuts off the lower quarter
  camera: { position: 'absolute', top: wp(5), right: wp(10) },
});
