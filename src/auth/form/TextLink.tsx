import type { ComponentProps } from 'react';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';

/** A text that leads somewhere. */
export function TextLink(props: ComponentProps<typeof Text>) {
  const { accent } = useTheme();
  return <Text role="link" color={accent} {...props} />;
}
