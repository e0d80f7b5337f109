import type { ComponentProps } from 'react';
import { Text } from '@/core/ui/Text';
import { useGround } from './ground';

/** A text that leads somewhere. */
export function TextLink(props: ComponentProps<typeof Text>) {
  const { link } = useGround();
  return <Text role="link" color={link} {...props} />;
}
