import { useRef } from 'react';
import { StyleSheet, type View } from 'react-native';
import { useText } from '@/i18n/i18n';
import { captureView, shareFile } from '@/platform/share';
import { saveToLibraryAsync } from '../media/downloadFileLibrary';
import { useSession } from '../session/session';
import { color } from '../theme/color';
import { ForceLightTheme } from '../theme/theme';
import { Button } from '../ui/Button';
import { Dialog } from '../ui/Dialog';
import { showDefaultFailure } from '../ui/showFailure';
import { useSending } from '../ui/useSending';
import { MatchCard } from './MatchCard';
import type { Person } from './person';

type Props = { user: Person; visible?: boolean; setVisible: (visible: boolean) => void };

const MAX_WAIT_MS = 5000;
const pause = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** Compares the user's badges with those of another person. The comparison can be shared and saved as a picture. */
export function DialogBadgeMatch({ user, visible = false, setVisible }: Props) {
  const viewer = useSession((state) => state.user);
  const text = useText();
  const card = useRef<View>(null);
  const { send } = useSending();
  const close = () => setVisible(false);

  const peopleShown = useRef(new Set<Person>());
  /** Resolves when both people's pictures are visible. On a slow network, the card is captured without them. */
  async function picturesShown() {
    const latest = Date.now() + MAX_WAIT_MS;
    while (peopleShown.current.size < 2 && Date.now() < latest) await pause(100);
  }

  const capture = (onCaptured: (picture: string) => Promise<void>) =>
    send(async () => {
      try {
        await picturesShown();
        const picture = await captureView(card);
        if (picture) await onCaptured(picture);
      } catch (failure) {
        showDefaultFailure(failure);
      }
    });

  return (
    <Dialog
      label={text('opinionHeader:compatibility')}
      open={visible}
      onClose={close}
      withoutPadding
      style={styles.dialog}
      actions={<Button text="OK" onPress={close} />}
    >
      <ForceLightTheme>
        <MatchCard
          ref={card}
          viewer={viewer}
          user={user}
          onPictureShown={(person) => peopleShown.current.add(person)}
          onShare={() => void capture(shareFile)}
          onSave={() => void capture(saveToLibraryAsync)}
        />
      </ForceLightTheme>
    </Dialog>
  );
}

const styles = StyleSheet.create({ dialog: { backgroundColor: color.white } });
