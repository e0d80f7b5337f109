import type { AgoraMember } from '../records/agoras';
import type { Conversation } from '../records/chat';
import type { AccountEntry, PageEntry } from '../records/pages';
import { oneOf, people, type Rows, rowsBy } from './rows';
import { slice } from './slice';

type AgoraMembers = {
  members: AgoraMember[];
  requests: AgoraMember[];
  /** The next one to ask for. */
  page: number;
  hasMoreMembers: boolean;
  hasMoreRequests: boolean;
};

const noMembers: AgoraMembers = { members: [], requests: [], page: 1, hasMoreMembers: true, hasMoreRequests: true };

/** Members and requests of the agora whose list was open last. */
const agoraMembers = slice({ ...noMembers, number_member: 0, number_request: 0 })({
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
  /** The two counts stay. */
  CLEAR_AGORA_MEMBERS: () => noMembers,
});

type ConversationPage = { data: Rows<Conversation>; page: number; hasMore: boolean };

const conversations = slice({
  /** As the back end gave them, with those that live messages add on top. */
  conversations: [] as Conversation[],
  /** The next one to ask for. */
  page: 1,
  hasMore: true,
})({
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
    conversations: [...oneOf(conversation), ...old],
  }),
  UPDATE_CONVERSATION: ({ conversations: old }, conversation: Conversation) => ({
    conversations: people.replace(old, conversation),
  }),
  DELETE_CONVERSATION: ({ conversations: old }, partner: { user_id: number }) => ({
    conversations: people.remove(old, partner),
  }),
  /** `hasMore` stays. */
  CLEAR_CONVERSATIONS: () => ({ conversations: [], page: 1 }),
});

const byAccount = rowsBy((entry: { user?: { user_id?: number } }) => entry.user?.user_id);

/** Tokens of kept accounts lie in the secure storage alone. */
const withoutToken = (entry: AccountEntry): AccountEntry => {
  const kept = { ...entry };
  delete kept.access_token;
  return kept;
};

/** The accounts kept for switching, oldest first. One account may stand here once for each owner. */
const accounts = slice({ accounts: [] as AccountEntry[] })({
  MULTI_ACCOUNT_ADD_PROFILE: ({ accounts: old }, entry: AccountEntry) => ({
    accounts: [...old, ...oneOf(entry).map(withoutToken)],
  }),
  MULTI_ACCOUNT_UPDATE_PROFILE: ({ accounts: old }, entry: AccountEntry) => ({
    accounts: byAccount.replace(old, oneOf(entry).map(withoutToken)[0]),
  }),
  MULTI_ACCOUNT_DELETE_PROFILE: ({ accounts: old }, entry: Pick<AccountEntry, 'user'>) => ({
    accounts: byAccount.remove(old, entry),
  }),
  /** All that this account has kept. */
  MULTI_ACCOUNT_DELETE_OWNER: ({ accounts: old }, user_id: number) => ({
    accounts: old.filter(({ owner }) => owner !== user_id),
  }),
  MULTI_ACCOUNT_CLEAR_ALL: () => ({ accounts: [] }),
});

/** The business pages that the user administers. Their tokens live in memory only. */
const pages = slice({ pages: [] as PageEntry[] })({
  FETCH_PAGES: (_state, rows: Rows<PageEntry>) => ({ pages: rows ?? [] }),
  FETCH_MORE_PAGES: ({ pages: old }, rows: Rows<PageEntry>) => ({ pages: [...old, ...(rows ?? [])] }),
  ADD_NEW_PAGE: ({ pages: old }, page: PageEntry) => ({ pages: [...old, ...oneOf(page)] }),
  UPDATE_PAGE: ({ pages: old }, page: PageEntry) => ({ pages: people.replace(old, page) }),
  CLEAR_PAGES: () => ({ pages: [] }),
});

export const slices = {
  ReducerAgoraMember: agoraMembers,
  ReducerOneToOne: conversations,
  ReducerMultiAccount: accounts,
  ReducerPage: pages,
};
