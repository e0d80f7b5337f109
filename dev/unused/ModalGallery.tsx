/*
 * Offers three sources and leaves the opening of the gallery or camera to the caller. The two
 * gallery buttons call pickImage directly, while the camera button first goes through a permission
 * check. The `step` state drives this: a press only sets the step, and the effects do the asking
 * and the delayed closing.
 */
import { Image } from 'expo-image';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useInLanguage, useText } from '@/i18n/i18n';
import { color } from '@/core/theme/color';
import { radius, space } from '@/core/theme/size';
import { ForceLightTheme } from '@/core/theme/theme';
import { galerie, take_picture, video_galerie } from '@/core/ui/assets';
import { Dialog } from '@/core/ui/Dialog';
import { IconButton } from '@/core/ui/IconButton';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { checkVideoPermission } from '@/core/media/askPermission';
import { showPermissionRequired } from '@/core/media/showPermissionRequired';

type Props = {
  modalGallery: boolean;
  setModalGallery: (isShown: boolean) => void;
  /** The caller opens the gallery and closes the dialog. */
  pickImage: (kind: 'image' | 'video') => void;
  /** Called when the app may use the camera and the microphone. The caller opens the camera. */
  setCameraPermission: (isGranted: true) => void;
};

/**
 * The delay before the caller is told to close the dialog, after a refusal or a press on the X.
 */
const HIDING_MS = 300;

/** Asks for the source of a file: a picture or a video from the gallery, or the camera. */
export function ModalGallery({ modalGallery, ...props }: Props) {
  // Unmounting Sources when the dialog closes resets its step to `choosing` for the next opening,
  // and cleans up a running timer or a pending permission check.
  return modalGallery ? <Sources {...props} /> : null;
}

function Sources({ setModalGallery, pickImage, setCameraPermission }: Omit<Props, 'modalGallery'>) {
  const inLanguage = useInLanguage();
  const title = useText()('opinionScreen:chooseAnAction');
  // The camera button moves from `choosing` to `asking`. A grant leads back to `choosing`, so the
  // sources work again if the caller keeps the dialog open. A refusal leads to `hiding`, which
  // ends when the caller sets modalGallery to false.
  const [step, setStep] = useState<'choosing' | 'asking' | 'hiding'>('choosing');

  // Effect events see the latest props without being dependencies. If the effects depended on the
  // callbacks instead, a caller passing new functions on each render would restart the timer or
  // ask for the permission again.
  const hide = useEffectEvent(() => setModalGallery(false));
  const launchCamera = useEffectEvent((isGranted: boolean) => {
    setStep(isGranted ? 'choosing' : 'hiding');
    if (isGranted) setCameraPermission(true);
    else showPermissionRequired('camera');
  });

  // The cleanup makes a late answer harmless: if the dialog is closed while the check is pending,
  // neither the camera nor the alert opens.
  useEffect(() => {
    if (step !== 'asking') return;
    let isWanted = true;
    void checkVideoPermission().then((isGranted) => isWanted && launchCamera(isGranted));
    return () => {
      isWanted = false;
    };
  }, [step]);

  // The timer starts once per change to `hiding`, and other renders don't extend it. If the dialog
  // unmounts earlier, the cleanup cancels the call.
  useEffect(() => {
    if (step !== 'hiding') return;
    const timer = setTimeout(() => hide(), HIDING_MS);
    return () => clearTimeout(timer);
  }, [step]);

  // All three sources are busy unless the step is `choosing`, which covers both the permission
  // check and the wait before closing. The picture has an empty label because the button around it
  // already carries the name.
  const source = (label: string, picture: number, onPress: () => void) => (
    <Touch pressEffect="dim" aria-label={label} busy={step !== 'choosing'} onPress={onPress}>
      <Image source={picture} accessibilityLabel="" style={picture === video_galerie ? styles.video : styles.picture} />
    </Touch>
  );

  // The dialog's own onClose tells the caller at once, whereas the X goes through `hiding` and its
  // delay.
  return (
    <ForceLightTheme>
      <Dialog open withoutPadding label={title} onClose={() => setModalGallery(false)} style={styles.box}>
        <View style={styles.header}>
          <Text role="heading" type="lead" weight="700" color={color.secondary} style={styles.title}>
            {title}
          </Text>
          <IconButton
            name="x"
            size={32}
            color={color.secondary}
            label={inLanguage('Fermer', 'Close')}
            onPress={() => setStep('hiding')}
          />
        </View>
        <View style={styles.sources}>
          {source(inLanguage('Photo de la galerie', 'Picture from the gallery'), galerie, () => pickImage('image'))}
          {source(inLanguage('Vidéo de la galerie', 'Video from the gallery'), video_galerie, () => pickImage('video'))}
          {source(inLanguage('Caméra', 'Camera'), take_picture, () => setStep('asking'))}
        </View>
      </Dialog>
    </ForceLightTheme>
  );
}

const styles = StyleSheet.create({
  box: { borderRadius: radius.control, paddingTop: space.s },
  header: { flexDirection: 'row', alignItems: 'center', paddingLeft: space.overlayEdge, paddingRight: space.s },
  title: { flex: 1 },
  sources: { flexDirection: 'row', justifyContent: 'space-evenly', paddingTop: space.l },
  picture: { width: 70, height: 70 },
  video: { width: 73, height: 73, top: -5 },
});
