import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { askPermission } from '@/core/media/askPermission';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { fullName } from '@/core/people/person';
import { color } from '@/core/theme/color';
import { radius, space } from '@/core/theme/size';
import { Sheet } from '@/core/ui/Sheet';
import { CameraView } from '@/platform/camera';
import { type CodeOwner, readProfileCode } from './profileCode';
import { SheetHead } from './SheetHead';

type Props = {
  /** The user whose QR code is on the screen below. */
  user: CodeOwner;
  open: boolean;
  onClose: () => void;
};

/** Scans QR codes until one is the code of a profile, and opens that profile. */
export function ActionSheetScanQRCode({ user, open, onClose }: Props) {
  const { push } = useAppNavigation();
  const title = `${fullName(user)} - Scan QR Code`;

  // The camera reports the same code many times per second, even while the sheet closes.
  const hasFound = useRef(false);
  useEffect(() => {
    hasFound.current = !open;
  }, [open]);
  const handleBarCodeScanned = (text: string) => {
    const user_id = readProfileCode(text);
    if (!user_id || hasFound.current) return;
    hasFound.current = true;
    onClose();
    push('Profil', { user_id });
  };

  return (
    <Sheet open={open} onClose={onClose} label={title} height={0.94} background={color.black}>
      <SheetHead title={title} color={color.white} onClose={onClose} />
      <Scanner onCode={handleBarCodeScanned} />
    </Sheet>
  );
}

/** Black until the user allows the camera. */
function Scanner({ onCode }: { onCode: (text: string) => void }) {
  const [isAllowed, setAllowed] = useState(false);
  useEffect(() => {
    void askPermission('camera').then(setAllowed);
  }, []);
  return (
    <View style={styles.frame}>
      {isAllowed && (
        <CameraView
          ref={null}
          side="back"
          light="off"
          zoom={0}
          onReady={() => {}}
          onCode={onCode}
          style={styles.camera}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, margin: space.s, borderRadius: radius.sheet, overflow: 'hidden' },
  camera: { flex: 1 },
});
