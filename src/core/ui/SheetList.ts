/** A list in a sheet of a given height: dragged down at its start, it takes the sheet with it. */
export { BottomSheetFlatList as SheetList } from '@gorhom/bottom-sheet';
