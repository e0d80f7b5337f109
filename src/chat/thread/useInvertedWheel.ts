import type { RefObject } from 'react';
import type { FlatList } from 'react-native';

/** A phone has no wheel. */
export function useInvertedWheel<Row>(_list: RefObject<FlatList<Row> | null>, _isDrawn: boolean) {}
