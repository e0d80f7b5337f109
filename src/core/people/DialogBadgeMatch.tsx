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
import { useSending } from '../ui/useSending';
import { MatchCard } from './MatchCard';
import type { Person } from './person';

type Props = { user: Person; visible?: boolean; setVisible: (visible: boolean) => void };

/** The viewer's badges beside those of another person, to look at, to share and to keep. */
export function DialogBadgeMatch({ user, visible = false, setVisible }: Props) {
  const viewer = useSession((state) => state.user);
  const text = useText();
  const card = useRef<View>(null);
  const { send } = useSending();
  const close = () => setVisible(false);

  /** A picture that can't be made ends it: the card is still there to be pressed again. */
  const handOn = (take: (picture: string) => Promise<void>) =>
    send(async () => {
      try {
        const picture = await captureView(card);
        if (picture) await take(picture);
      } catch {
        // neither made nor taken
      }
    });

  return (
    <Dialog
      label={text('opinionHeader:compatibility')}
      open={visible}
      onClose={close}
      isFlush
      style={styles.dialog}
      actions={<Button text="OK" onPress={close} />}
    >
      <ForceLightTheme>
        <MatchCard
          ref={card}
          viewer={viewer}
          user={user}
          onShare={() => void handOn(shareFile)}
          onSave={() => void handOn(saveToLibraryAsync)}
        />
      </ForceLightTheme>
    </Dialog>
  );
}

const styles = StyleSheet.create({ dialog: { backgroundColor: color.white } });
