import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { space } from '@/core/theme/size';
import { FadeIn } from '@/core/ui/FadeIn';
import { Overlay } from '@/core/ui/Overlay';
import { Screen } from '@/core/ui/Screen';
import { useText } from '@/i18n/i18n';

/** A full-screen page with the input that edits a comment. */
export function EditComment({ onClose, children }: { onClose: () => void; children: ReactNode }) {
  const title = useText()('comment:editComment');
  return (
    <Overlay label={title} onClose={onClose}>
      <FadeIn style={styles.page}>
        <Screen title={title} onBack={onClose} scroll style={styles.content}>
          {children}
        </Screen>
      </FadeIn>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { paddingHorizontal: space.screenEdge, paddingTop: space.l },
});
