import { type PersistedAction, persisted, useSlice } from './persisted';

const { dispatch } = persisted;

/** Each redraws when its slice changes. An action sent through any of them reaches every slice. */
export const useNotificationReducer = () => ({ data: useSlice('ReducerNotification'), store: dispatch });
export const usePeopleMatchReducer = () => ({ data: useSlice('ReducerPeopleMatch'), store: dispatch });
export const useHomeReducer = () => ({ data: useSlice('ReducerHome'), store: dispatch });
export const useRandomReducer = () => ({ data: useSlice('ReducerRandom'), store: dispatch });
export const useRecentReducer = () => ({ data: useSlice('ReducerRecent'), store: dispatch });
export const useViralReducer = () => ({ data: useSlice('ReducerViral'), store: dispatch });
export const useAgoraReducer = () => ({ data: useSlice('ReducerAgora'), store: dispatch });
export const useMultiAccountReducer = () => ({ data: useSlice('ReducerMultiAccount'), store: dispatch });

export const useOneToOneReducer = () => ({ state: useSlice('ReducerOneToOne'), dispatch });
export const usePageReducer = () => ({ state: useSlice('ReducerPage'), dispatch });
export const useAgoraMemberReducer = () => ({ state: useSlice('ReducerAgoraMember'), dispatch });

type PayloadOf<Type> = Extract<PersistedAction, { type: Type }> extends { payload: infer Payload } ? [Payload] : [];

const operation =
  <Type extends PersistedAction['type']>(type: Type) =>
  (...[payload]: PayloadOf<Type>) =>
    dispatch({ type, payload } as PersistedAction);

const oneToOneActions = {
  RELOAD_CONVERSATION: operation('RELOAD_CONVERSATION'),
  NEW_CONVERSATION_NUMBER: operation('NEW_CONVERSATION_NUMBER'),
  REFRESH_CONVERSATIONS: operation('REFRESH_CONVERSATIONS'),
  ADD_CONVERSATION: operation('ADD_CONVERSATION'),
  DELETE_CONVERSATION: operation('DELETE_CONVERSATION'),
  CLEAR_CONVERSATIONS: operation('CLEAR_CONVERSATIONS'),
};

export const useOneToOneActions = () => oneToOneActions;
