import { persisted, useSlice } from './persisted';

const { dispatch } = persisted;

/** Each redraws when its slice changes. An action sent through any of them reaches every slice. */
export const useMultiAccountReducer = () => ({ data: useSlice('ReducerMultiAccount'), store: dispatch });
export const useOneToOneReducer = () => ({ state: useSlice('ReducerOneToOne'), dispatch });
export const usePageReducer = () => ({ state: useSlice('ReducerPage'), dispatch });
