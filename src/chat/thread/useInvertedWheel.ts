import type { RefObject } from 'react';
import type { FlatList } from 'react-native';

/** Only browsers need this: phones have no mouse wheel. */
export function useInvertedWheel<Row>(_list: RefObject<FlatList<Row> | null>, _isDrawn: boolean) {}
