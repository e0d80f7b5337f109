import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { wp } from '@/core/theme/size';
import { Button } from '@/core/ui/Button';

type Props = Omit<ComponentProps<typeof Button>, 'disabled'> & { isBusy?: boolean };

/** As wide as the fields above it. */
export function FormButton({ isBusy, style, ...props }: Props) {
  return <Button {...props} disabled={isBusy} style={[styles.button, style]} />;
}

const styles = StyleSheet.create({ button: { width: wp(344), maxWidth: '100%' } });
