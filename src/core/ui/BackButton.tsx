import type { ComponentProps } from 'react';
import { useInLanguage } from '@/i18n/i18n';
import { IconButton } from './IconButton';
import { useScreenFocus } from './useScreenFocus';

type Props = Pick<ComponentProps<typeof IconButton>, 'onPress' | 'size' | 'color' | 'style'>;

/** The first element of most screens, so the screen reader of Android says it when the screen opens. */
export function BackButton({ size = 32, ...props }: Props) {
  const inLanguage = useInLanguage();
  const button = useScreenFocus();
  return <IconButton ref={button} name="chevron-left" size={size} label={inLanguage('Retour', 'Back')} {...props} />;
}
