import type { ReactNode } from 'react';
import type { ViewProps } from 'react-native';

/** The frame of a row, for a list whose rows are moved by what grows above them. A phone's own will do. */
export const ListCell: ((props: Pick<ViewProps, 'onLayout' | 'style' | 'children'>) => ReactNode) | undefined =
  undefined;
