import type { AgoraRecord } from '../records/agoras';
import type { NotificationRecord } from '../records/notifications';
import type { OpinionRecord } from '../records/opinions';
import type { UserRow } from '../records/profile';
import type { Rows } from './rows';
import { slice } from './slice';

// The slices of `appStore`: for each, the initial state and the reducers of its actions.

export const CreateNotificationStore = slice({
  /** The first page. */
  notifications: [] as NotificationRecord[],
  show_notification_icon: false,
  /** The number on the notification icon. */
  number_notifications: 0,
  /** Never changed. */
  notifications_number: 0,
})({
  ADD_NOTIFICATIONS: (_state, rows: Rows<NotificationRecord>) => ({ notifications: rows ?? [] }),
  UPDATE_NOTIFICATIONS: ({ notifications: old }, rows: Rows<NotificationRecord>) => ({
    notifications: [...(rows ?? []), ...old],
  }),
  UPDATE_NOTIFICATION_ICON: (_state, show_notification_icon: boolean) => ({ show_notification_icon }),
  RESET_NOTIFICATIONS_LIST: () => ({ notifications: [] }),
  /** Adds to the number. ADD_NUMBER_OF_NOTIFICATIONS replaces it. */
  NUMBER_OF_NOTIFICATIONS: ({ number_notifications }, more: number) =>
    Number.isFinite(more) ? { number_notifications: number_notifications + more } : {},
  ADD_NUMBER_OF_NOTIFICATIONS: (_state, number_notifications: number) => ({ number_notifications }),
  VIEW_NOTIFICATIONS: ({ number_notifications }) => ({ number_notifications: number_notifications - 1 }),
  RESET_NUMBER_OF_NOTIFICATIONS: () => ({ number_notifications: 0 }),
});

export const createOneToOneStore = slice({
  one_to_one: [] as UserRow[],
  /** The number of unread chats, shown on the tab. */
  one_to_one_messages: 0,
  user_tchat: {},
})({
  ADD_ONE_TO_ONE: (_state, one_to_one: UserRow[]) => ({ one_to_one }),
  NUMBER_OF_ONE_TO_ONE_MESSAGES: (_state, one_to_one_messages: number) => ({ one_to_one_messages }),
  CLEAR_ONE_TO_ONE: () => ({ one_to_one: [], one_to_one_messages: 0 }),
});

export const createSearchStore = slice({
  search_people: [] as UserRow[],
  search_opinion: [] as OpinionRecord[],
  search_agora: [] as AgoraRecord[],
  search_page: [] as UserRow[],
})({
  ADD_SEARCH_PEOPLE: (_state, search_people: UserRow[]) => ({ search_people }),
  ADD_SEARCH_OPINION: (_state, search_opinion: OpinionRecord[]) => ({ search_opinion }),
  ADD_SEARCH_AGORA: (_state, search_agora: AgoraRecord[]) => ({ search_agora }),
  ADD_SEARCH_PAGE: (_state, search_page: UserRow[]) => ({ search_page }),
  DELETE_SEARCH: () => ({ search_people: [], search_opinion: [], search_agora: [], search_page: [] }),
});

type OnOpinion = (opinion: OpinionRecord) => void;

/** Callbacks that a screen registers so that others can update it. A new registration replaces the previous one. */
export const createCallbackStore = slice({
  updateProfilOpinion: undefined as OnOpinion | undefined,
  deleteProfilOpinion: undefined as OnOpinion | undefined,
  updateAgoraOpinion: undefined as OnOpinion | undefined,
  deleteAgoraOpinion: undefined as OnOpinion | undefined,
  refreshNewRecentOpinions: (() => {}) as () => void,
})({
  UPDATE_OPINION_PROFIL_CALLBACK: (_state, updateProfilOpinion: OnOpinion) => ({ updateProfilOpinion }),
  DELETE_OPINION_PROFIL_CALLBACK: (_state, deleteProfilOpinion: OnOpinion) => ({ deleteProfilOpinion }),
  UPDATE_OPINION_AGORA_CALLBACK: (_state, updateAgoraOpinion: OnOpinion) => ({ updateAgoraOpinion }),
  DELETE_OPINION_AGORA_CALLBACK: (_state, deleteAgoraOpinion: OnOpinion) => ({ deleteAgoraOpinion }),
  REFRESH_NEW_RECENT_OPINIONS: (_state, refreshNewRecentOpinions: () => void) => ({ refreshNewRecentOpinions }),
});
