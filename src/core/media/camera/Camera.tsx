/*
 * Draws the full-screen camera and connects its controls to the phone's camera. The parent owns
 * the settings: each control reports a complete new settings object, and the change reaches the
 * camera view through the parent's next render. `useShutter` owns the capture and calls the handle
 * that the camera view puts into the shared ref. The camera permission decides what is drawn:
 * nothing until the answer is there, then either the camera with its controls or a message. The
 * close button is drawn in each of these cases.
 */
import Slider from '@react-native-community/slider';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useInLanguage } from '@/i18n/i18n';
import { type CameraHandle, CameraView } from '@/platform/camera';
import { useKeepAwake } from '@/platform/screen';
import { color } from '../../theme/color';
import { radius, space, MIN_TOUCH_SIZE } from '../../theme/size';
import { IconButton } from '../../ui/IconButton';
import { Text } from '../../ui/Text';
import { askPermission } from '../askPermission';
import { FullScreen } from '../FullScreen';
import { TopControls } from '../TopControls';
import { RecordingClock } from './RecordingClock';
import { Shutter } from './Shutter';
import { type Captures, useShutter } from './useShutter';

/** The user's camera settings. The parent stores them, so that they remain when the camera closes. */
export type CameraSettings = { side: 'back' | 'front'; isLit: boolean; zoom: number };

export const defaultCameraSettings: CameraSettings = { side: 'back', isLit: false, zoom: 0 };

/** The background of the white controls, which keeps them readable over a bright scene. */
const SHADE = '#1c1c1c99';

/**
 * `onPicture` and `onVideo` come from `Captures`. Leaving out `onVideo` gives a camera that only
 * takes pictures, as the shutter then gets no handler for holding.
 */
type Props = Captures & {
  settings: CameraSettings;
  /**
   * Receives the whole object, not only the changed field, so a parent can pass its state setter
   * directly.
   */
  onSettingsChange: (settings: CameraSettings) => void;
  /** `torch`: on all the time. `flash`: only while the picture is taken. */
  light?: 'torch' | 'flash';
  onClose: () => void;
};

/** A full-screen camera, open while it is mounted. The parent closes it after a capture. */
export function Camera(props: Props) {
  const inLanguage = useInLanguage();
  return (
    <FullScreen label={inLanguage('Caméra', 'Camera')} onClose={props.onClose}>
      <Viewfinder {...props} />
    </FullScreen>
  );
}

/**
 * The state here lasts for one opening of the camera. Only `settings` outlives it, because the
 * parent holds them. The rest of the props, `captures`, goes to `useShutter` as it is.
 */
function Viewfinder({ settings, onSettingsChange, light = 'torch', onClose, ...captures }: Props) {
  const inLanguage = useInLanguage();
  const { top, bottom } = useSafeAreaInsets();
  // `undefined` means that the answer is still pending. It must stay distinct from `false`, or the
  // refusal would flash up on each opening.
  const [isAllowed, setAllowed] = useState<boolean>();
  // The shutter stays disabled until the camera view reports that it is ready.
  const [isReady, setReady] = useState(false);
  // Only the slider's starting position comes from here; the camera view follows `settings.zoom`.
  // If the camera opens with a stored zoom of 0.5, the slider starts in the middle and then moves
  // by itself, while each drag reports a new zoom to the parent.
  const [firstZoom] = useState(settings.zoom); // a controlled slider would jump while it is dragged
  // Null until the camera view is mounted, so not before the permission is given. `useShutter`
  // checks for this at each capture.
  const camera = useRef<CameraHandle>(null);
  const shutter = useShutter(camera, captures);
  useKeepAwake();
  // Asks once per opening. While the camera stays open the answer isn't read again, so a
  // permission that is granted later counts from the next opening.
  useEffect(() => {
    void askPermission('camera').then(setAllowed);
  }, []);

  // Copies the settings of the latest render, so the side and the zoom are kept. Whether the light
  // then shines all the time or only for the picture depends on `light`.
  const handleFlashMode = () => onSettingsChange({ ...settings, isLit: !settings.isLit });
  const handleCameraType = () => onSettingsChange({ ...settings, side: settings.side === 'back' ? 'front' : 'back' });

  // The camera view comes first, so that the controls are drawn over it. The clock depends on
  // `hasBegun`, not on `isRecording`: it counts from its own mounting, and would run ahead of the
  // video if it appeared while the phone is still switching to video mode.
  return (
    <View style={styles.page}>
      {isAllowed && (
        <CameraView
          ref={camera}
          side={settings.side}
          light={settings.isLit ? light : 'off'}
          zoom={settings.zoom}
          onReady={() => setReady(true)}
          style={{ flex: 1, marginTop: top }}
        />
      )}
      {isAllowed === false && (
        <Text role="alert" type="lead" color={color.white} style={styles.refusal}>
          No access to camera
        </Text>
      )}
      <TopControls>
        <View>{shutter.hasBegun && <RecordingClock />}</View>
        <IconButton
          set="Ionicons"
          name="close"
          size={32}
          color={color.white}
          label={inLanguage('Fermer', 'Close')}
          onPress={onClose}
        />
      </TopControls>
      {isAllowed && (
        <View style={styles.controls}>
          <View style={styles.zoom}>
            {/* The native slider: a gesture of gesture-handler would cancel the touch that holds the shutter. */}
            <Slider
              accessibilityLabel="Zoom"
              aria-valuenow={Math.round(settings.zoom * 100)}
              value={firstZoom}
              onValueChange={(zoom) => onSettingsChange({ ...settings, zoom })}
              minimumTrackTintColor={color.white}
              maximumTrackTintColor="#FFFFFF80"
              thumbTintColor={color.white}
              style={styles.slider}
            />
          </View>
          <View style={[styles.bar, { paddingBottom: bottom + space.xs }]}>
            <IconButton
              set="Ionicons"
              name={settings.isLit ? 'flash' : 'flash-off'}
              color={color.white}
              label={
                settings.isLit
                  ? inLanguage('Éteindre le flash', 'Turn the flash off')
                  : inLanguage('Allumer le flash', 'Turn the flash on')
              }
              onPress={handleFlashMode}
            />
            <Shutter shutter={shutter} canRecord={captures.onVideo !== undefined} disabled={!isReady} />
            <IconButton
              set="Ionicons"
              name="camera-reverse"
              color={color.white}
              label={inLanguage('Changer de caméra', 'Switch camera')}
              disabled={shutter.isRecording} // switching the camera would end the video
              onPress={handleCameraType}
            />
          </View>
        </View>
      )}
    </View>
  );
}

/**
 * `controls` is taken out of the layout and pinned to the bottom, so it covers the picture instead
 * of shrinking it. `page` centres its content for the sake of the refusal text; the camera view
 * fills the page anyway.
 */
const styles = StyleSheet.create({
  page: { flex: 1, justifyContent: 'center' },
  refusal: { padding: space.xxl, textAlign: 'center' },
  controls: { position: 'absolute', left: 0, right: 0, bottom: 0, gap: space.s },
  zoom: {
    alignSelf: 'center',
    width: '70%',
    paddingHorizontal: space.s,
    borderRadius: radius.round,
    backgroundColor: SHADE,
  },
  slider: { height: MIN_TOUCH_SIZE },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-evenly',
    paddingTop: space.xs,
    backgroundColor: SHADE,
  },
});
