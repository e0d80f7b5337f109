import type { ReactNode } from 'react';
import type { ViewProps } from 'react-native';

/**
 * The `CellRendererComponent` of lists whose rows may change their height. Only browsers need it (`ListCell.web.tsx`).
 */
export const ListCell: ((props: Pick<ViewProps, 'onLayout' | 'style' | 'children'>) => ReactNode) | undefined =
  undefined;
