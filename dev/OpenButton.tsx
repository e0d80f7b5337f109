import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { Button } from '@/core/ui/Button';

type Props = { title: string; children: (open: boolean, close: () => void) => ReactNode };

/** The button of a sample that lies over the page. The checks in a browser press every one of them. */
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
