import type { ComponentProps } from 'react';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';

/** Words within a sentence that lead somewhere. Colour is not their only sign. */
export function TextLink(props: ComponentProps<typeof Text>) {
  const { accent } = useTheme();
  return <Text role="link" weight="700" color={accent} {...props} />;
}
