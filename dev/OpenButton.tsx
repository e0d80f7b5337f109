import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { Button } from '@/core/ui/Button';

type Props = { title: string; children: (open: boolean, close: () => void) => ReactNode };

/** Opens a sample that covers the page, such as a sheet. The accessibility tests press every one of these buttons. */
export function OpenButton({ title, children }: Props) {
  const [open, setOpen] = useState(false);
  return (
    <>
      <Button testID="opener" text={title} variant="outlined" onPress={() => setOpen(true)} style={styles.button} />
      {children(open, () => setOpen(false))}
    </>
  );
}

const styles = StyleSheet.create({ button: { width: 'auto' } });
