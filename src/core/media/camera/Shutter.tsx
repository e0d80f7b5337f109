import { StyleSheet } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { color } from '../../theme/color';
import { wp } from '../../theme/size';
import { Icon } from '../../ui/Icon';
import { Touch } from '../../ui/Touch';
import type { useShutter } from './useShutter';

type Props = { shutter: ReturnType<typeof useShutter>; canRecord: boolean; disabled: boolean };

/** The finger may move this far while recording without ending the video. */
const MAX_DRIFT = 300;

/** A tap takes a picture, holding records a video. Screen readers start the video by an action and end it by a tap. */
export function Shutter({ shutter, canRecord, disabled }: Props) {
  const inLanguage = useInLanguage();
  const { isRecording, handleTakePicture, handleRecord, handleStopRecording } = shutter;
  const recording = {
    onLongPress: handleRecord,
    onPressOut: handleStopRecording,
    pressRetentionOffset: MAX_DRIFT,
    accessibilityActions: [{ name: 'record', label: inLanguage('Filmer', 'Record a video') }],
    onAccessibilityAction: handleRecord,
  };

  return (
    <Touch
      pressEffect="dim"
      aria-label={
        isRecording ? inLanguage('Arrêter la vidéo', 'Stop the video') : inLanguage('Prendre une photo', 'Take a photo')
      }
      disabled={disabled}
      onPress={isRecording ? handleStopRecording : handleTakePicture}
      {...(canRecord && recording)}
      style={styles.shutter}
    >
      {isRecording ? (
        <Icon set="MaterialCommunityIcons" name="record" size={96} color={color.danger} />
      ) : (
        <Icon set="MaterialIcons" name="motion-photos-on" size={60} color={color.white} />
      )}
    </Touch>
  );
}

const styles = StyleSheet.create({
  // `box-only`: the button receives the touch, not the icon, which is replaced when the recording starts.
  shutter: { width: wp(96), height: wp(96), alignItems: 'center', justifyContent: 'center', pointerEvents: 'box-only' },
});
