import type { AgoraMember } from '../records/agoras';
import type { Conversation } from '../records/chat';
import type { NotificationRecord } from '../records/notifications';
import type { AccountEntry, PageEntry } from '../records/pages';
import type { UserRow } from '../records/profile';
import { initialParts } from '../store/persisted';
import { agora, home, random, recent, viral } from './feedSlice';
import { oneOrNone, people, type Rows, rowsBy } from './rows';
import { slice } from './slice';

// The slices of the persisted store: for each, the initial state and the reducers of its actions.

const byNotification = rowsBy((row: { notif_id?: number }) => row.notif_id);

const notifications = slice({ notifications: [] as NotificationRecord[], notifications_number: 0 })({
  REFRESH_NOTIFICATIONS_NUMBER: (_state, notifications_number: number) => ({ notifications_number }),
  REFRESH_NOTIFICATIONS: (_state, rows: Rows<NotificationRecord>) => ({ notifications: rows ?? [] }),
  ADD_NEW_NOTIFICATIONS: ({ notifications: old }, rows: Rows<NotificationRecord>) => ({
    notifications: [...byNotification.newOf(old, rows), ...old],
  }),
  ADD_NOTIFICATIONS: ({ notifications: old }, rows: Rows<NotificationRecord>) => ({
    notifications: [...old, ...byNotification.newOf(old, rows)],
  }),
  UPDATE_NOTIFICATION_STATE: ({ notifications: old }, notification: NotificationRecord) => ({
    notifications: byNotification.replace(old, notification),
  }),
  DELETE_NOTIFICATION: ({ notifications: old }, notification: Pick<NotificationRecord, 'notif_id'>) => ({
    notifications: byNotification.remove(old, notification),
  }),
  CLEAR_NOTIFICATIONS: () => ({ notifications: [], notifications_number: 0 }),
});

const peopleMatch = slice({ peoples: [] as UserRow[] })({
  REFRESH_PEOPLE_MATCH: (_state, rows: Rows<UserRow>) => ({ peoples: rows ?? [] }),
  ADD_PEOPLE_MATCH: ({ peoples }, rows: Rows<UserRow>) => ({ peoples: [...peoples, ...people.newOf(peoples, rows)] }),
  UPDATE_PEOPLE_MATCH: ({ peoples }, user: UserRow) => ({ peoples: people.replace(peoples, user) }),
  DELETE_PEOPLE_MATCH: ({ peoples }, user: { user_id: number }) => ({ peoples: people.remove(peoples, user) }),
  CLEAR_PEOPLE_MATCH: () => ({ peoples: [] }),
});

/** Messages are identified by a `notif_id`, like notifications. */
type Message = { notif_id?: number };

/** `data`: the messages of the last refresh. `messages`: also those that were added or changed since. */
const messages = slice({ data: [] as Message[], messages: [] as Message[] })({
  REFRESH_MESSAGES: (_state, rows: Rows<Message>) => ({ messages: rows ?? [], data: rows ?? [] }),
  ADD_NEW_MESSAGES: ({ messages: old }, rows: Rows<Message>) => ({
    messages: [...byNotification.newOf(old, rows), ...old],
  }),
  ADD_MESSAGES: ({ messages: old }, rows: Rows<Message>) => ({
    messages: [...old, ...byNotification.newOf(old, rows)],
  }),
  UPDATE_MESSAGE: ({ messages: old }, message: Message) => ({ messages: byNotification.replace(old, message) }),
  DELETE_MESSAGE: ({ messages: old }, message: Message) => ({ messages: byNotification.remove(old, message) }),
  CLEAR_MESSAGES: () => ({ messages: [] }),
  CLEAR_ALL: () => ({ data: [], messages: [] }),
});

type AgoraMembers = Omit<typeof initialParts.ReducerAgoraMember, 'number_member' | 'number_request'>;

const noMembers: AgoraMembers = { members: [], requests: [], page: 1, hasMoreMembers: true, hasMoreRequests: true };

/** Members and requests of the agora whose member list was opened last. */
const agoraMembers = slice(initialParts.ReducerAgoraMember)({
  UPDATE_NUMBER_AGORA_MEMBERS: (_state, numbers: { number_member: number; number_request: number }) => ({
    number_member: numbers.number_member,
    number_request: numbers.number_request,
  }),
  FETCH_AGORA_MEMBERS: (_state, { members, requests, page, hasMoreMembers, hasMoreRequests }: AgoraMembers) => ({
    members: members ?? [],
    requests: requests ?? [],
    page,
    hasMoreMembers,
    hasMoreRequests,
  }),
  LOAD_MORE_AGORA_MEMBERS: (state, { members, requests, page, hasMoreMembers, hasMoreRequests }: AgoraMembers) => ({
    members: [...state.members, ...people.newOf(state.members, members)],
    requests: [...state.requests, ...people.newOf(state.requests, requests)],
    page,
    hasMoreMembers,
    hasMoreRequests,
  }),
  UPDATE_AGORA_MEMBER: ({ members, requests }, member: AgoraMember) => ({
    members: people.replace(members, member),
    requests: people.replace(requests, member),
  }),
  DELETE_AGORA_MEMBER: ({ members, requests }, member: { user_id: number }) => ({
    members: people.remove(members, member),
    requests: people.remove(requests, member),
  }),
  /** Keeps `number_member` and `number_request`. */
  CLEAR_AGORA_MEMBERS: () => noMembers,
});

type ConversationPage = { data: Rows<Conversation>; page: number; hasMore: boolean };

const conversations = slice(initialParts.ReducerOneToOne)({
  REFRESH_CONVERSATIONS: (_state, { data, page, hasMore }: ConversationPage) => ({
    conversations: data ?? [],
    page,
    hasMore,
  }),
  ADD_CONVERSATION: ({ conversations: old }, { data, page, hasMore }: ConversationPage) => ({
    conversations: [...old, ...(data ?? [])],
    page,
    hasMore,
  }),
  NEW_CONVERSATION: ({ conversations: old }, conversation: Conversation) => ({
    conversations: [...oneOrNone(conversation), ...old],
  }),
  UPDATE_CONVERSATION: ({ conversations: old }, conversation: Conversation) => ({
    conversations: people.replace(old, conversation),
  }),
  DELETE_CONVERSATION: ({ conversations: old }, partner: { user_id: number }) => ({
    conversations: people.remove(old, partner),
  }),
  /** Keeps `hasMore`. */
  CLEAR_CONVERSATIONS: () => ({ conversations: [], page: 1 }),
});

const byAccount = rowsBy((entry: { user?: { user_id?: number } }) => entry.user?.user_id);

/** The tokens of saved accounts are only in the secure storage. */
const withoutToken = (entry: AccountEntry): AccountEntry => {
  const kept = { ...entry };
  delete kept.access_token;
  return kept;
};

/** The accounts saved for switching, oldest first. An account may be saved once for each owner. */
const accounts = slice(initialParts.ReducerMultiAccount)({
  MULTI_ACCOUNT_ADD_PROFILE: ({ accounts: old }, entry: AccountEntry) => ({
    accounts: [...old, ...oneOrNone(entry).map(withoutToken)],
  }),
  MULTI_ACCOUNT_UPDATE_PROFILE: ({ accounts: old }, entry: AccountEntry) => ({
    accounts: byAccount.replace(old, entry && withoutToken(entry)),
  }),
  MULTI_ACCOUNT_DELETE_PROFILE: ({ accounts: old }, entry: Pick<AccountEntry, 'user'>) => ({
    accounts: byAccount.remove(old, entry),
  }),
  /** Removes all accounts saved by this user. */
  MULTI_ACCOUNT_DELETE_OWNER: ({ accounts: old }, user_id: number) => ({
    accounts: old.filter(({ owner }) => owner !== user_id),
  }),
  MULTI_ACCOUNT_CLEAR_ALL: () => ({ accounts: [] }),
});

/** The business pages that the user administers. Their tokens are never persisted. */
const pages = slice(initialParts.ReducerPage)({
  FETCH_PAGES: (_state, rows: Rows<PageEntry>) => ({ pages: rows ?? [] }),
  FETCH_MORE_PAGES: ({ pages: old }, rows: Rows<PageEntry>) => ({ pages: [...old, ...(rows ?? [])] }),
  ADD_NEW_PAGE: ({ pages: old }, page: PageEntry) => ({ pages: [...old, ...oneOrNone(page)] }),
  UPDATE_PAGE: ({ pages: old }, page: PageEntry) => ({ pages: people.replace(old, page) }),
  CLEAR_PAGES: () => ({ pages: [] }),
});

/** Actions are passed to the slices in this order. */
export const slices = {
  ReducerNotification: notifications,
  ReducerHome: home,
  ReducerRandom: random,
  ReducerRecent: recent,
  ReducerViral: viral,
  ReducerAgora: agora,
  ReducerAgoraMember: agoraMembers,
  ReducerPeopleMatch: peopleMatch,
  ReducerOneToOne: conversations,
  ReducerMessage: messages,
  ReducerMultiAccount: accounts,
  ReducerPage: pages,
};
