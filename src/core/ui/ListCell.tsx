import type { FlatListProps } from 'react-native';

/** The frame of a row, for a list whose rows are moved by what grows above them. A phone's own will do. */
export const ListCell: FlatListProps<unknown>['CellRendererComponent'] = undefined;
