import { persisted, useSlice } from './persisted';

const { dispatch } = persisted;

/**
 * Each hook re-renders when its slice changes. `store` and `dispatch` are two names of the same function, which passes
 * actions to all slices.
 */
export const useNotificationReducer = () => ({ data: useSlice('ReducerNotification'), store: dispatch });
export const usePeopleMatchReducer = () => ({ data: useSlice('ReducerPeopleMatch'), store: dispatch });
export const useHomeReducer = () => ({ data: useSlice('ReducerHome'), store: dispatch });
export const useRandomReducer = () => ({ data: useSlice('ReducerRandom'), store: dispatch });
export const useRecentReducer = () => ({ data: useSlice('ReducerRecent'), store: dispatch });
export const useViralReducer = () => ({ data: useSlice('ReducerViral'), store: dispatch });
export const useAgoraReducer = () => ({ data: useSlice('ReducerAgora'), store: dispatch });
export const useAgoraMemberReducer = () => ({ state: useSlice('ReducerAgoraMember'), dispatch });
export const useMultiAccountReducer = () => ({ data: useSlice('ReducerMultiAccount'), store: dispatch });
export const useOneToOneReducer = () => ({ state: useSlice('ReducerOneToOne'), dispatch });
export const usePageReducer = () => ({ state: useSlice('ReducerPage'), dispatch });
