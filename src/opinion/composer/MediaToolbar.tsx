import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { checkVideoPermission } from '@/core/media/askPermission';
import { Camera, defaultCameraSettings } from '@/core/media/camera/Camera';
import { showPermissionRequired } from '@/core/media/showPermissionRequired';
import { radius } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { icons } from '@/core/ui/icons';
import { useInLanguage } from '@/i18n/i18n';
import type { MediaFile } from '@/platform/mediaFile';
import { addCapture, checkFreeSlot, handleOpenMediaPicker, pickAudioFile } from './addMedia';
import { useDraft, useDraftStore } from './draftStore';

/** The buttons that add a photo from the camera, a picture, a video or a sound file. */
export function MediaToolbar() {
  const inLanguage = useInLanguage();
  const { accent, line } = useTheme();
  const store = useDraftStore();
  const isRecording = useDraft((draft) => draft.isRecording);
  const [cameraOpen, setCameraOpen] = useState(false);
  const [cameraSettings, setCameraSettings] = useState(defaultCameraSettings);

  async function launchCamera() {
    if (!checkFreeSlot(store)) return;
    if (await checkVideoPermission()) setCameraOpen(true);
    else showPermissionRequired('camera');
  }

  function onCapture(capture: MediaFile) {
    setCameraOpen(false);
    void addCapture(store, capture);
  }

  const tool = { color: accent, style: styles.tool };
  return (
    <View style={[styles.bar, { borderColor: line }]}>
      <IconButton
        {...tool}
        name="camera"
        label={inLanguage('Ouvrir la caméra', 'Open the camera')}
        disabled={isRecording} // the camera would take the microphone
        onPress={() => void launchCamera()}
      />
      <IconButton
        {...tool}
        name="image"
        label={inLanguage('Ajouter une photo', 'Add a picture')}
        onPress={() => void handleOpenMediaPicker(store, 'image')}
      />
      <IconButton
        {...tool}
        name="film"
        label={inLanguage('Ajouter une vidéo', 'Add a video')}
        onPress={() => void handleOpenMediaPicker(store, 'video')}
      />
      <IconButton
        {...tool}
        {...icons.sound}
        label={inLanguage('Ajouter un fichier audio', 'Add an audio file')}
        disabled={isRecording} // a picked sound would end the recording
        onPress={() => void pickAudioFile(store)}
      />
      {cameraOpen && (
        <Camera
          light="flash"
          settings={cameraSettings}
          onSettingsChange={setCameraSettings}
          onPicture={onCapture}
          onVideo={onCapture}
          onClose={() => setCameraOpen(false)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', borderWidth: 1, borderRadius: radius.control },
  tool: { flex: 1 },
});
