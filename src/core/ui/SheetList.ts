import { BottomSheetFlatList } from '@gorhom/bottom-sheet';
import type { FlatList } from 'react-native';

/** A list in a sheet of a given height: dragged down at its start, it takes the sheet with it. */
export const SheetList = BottomSheetFlatList as unknown as typeof FlatList;
