import { BottomSheetFlatList } from '@gorhom/bottom-sheet';
import type { FlatList } from 'react-native';

/** A list in a sheet of fixed height. Dragging it down at its top closes the sheet. */
export const SheetList = BottomSheetFlatList as unknown as typeof FlatList;
