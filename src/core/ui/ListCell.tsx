import type { ReactNode } from 'react';
import type { ViewProps } from 'react-native';

/** `CellRendererComponent` for lists whose rows move when content above them grows. Only browsers need it. */
export const ListCell: ((props: Pick<ViewProps, 'onLayout' | 'style' | 'children'>) => ReactNode) | undefined =
  undefined;
