import type { ComponentProps } from 'react';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';

/** A link within a sentence. It is bold, since colour alone is not accessible. */
export function TextLink(props: ComponentProps<typeof Text>) {
  const { accent } = useTheme();
  return <Text role="link" weight="700" color={accent} {...props} />;
}
