import { persisted, useSlice } from '../store/persisted';

const { dispatch } = persisted;

export const useNotificationReducer = () => ({ data: useSlice('ReducerNotification'), store: dispatch });
export const usePeopleMatchReducer = () => ({ data: useSlice('ReducerPeopleMatch'), store: dispatch });
export const useHomeReducer = () => ({ data: useSlice('ReducerHome'), store: dispatch });
export const useRandomReducer = () => ({ data: useSlice('ReducerRandom'), store: dispatch });
export const useRecentReducer = () => ({ data: useSlice('ReducerRecent'), store: dispatch });
export const useViralReducer = () => ({ data: useSlice('ReducerViral'), store: dispatch });
export const useAgoraReducer = () => ({ data: useSlice('ReducerAgora'), store: dispatch });
export const useAgoraMemberReducer = () => ({ state: useSlice('ReducerAgoraMember'), dispatch });
