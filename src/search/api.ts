import { withAllRelations } from '@/audience/relationState';
import { DEFAULT_TIMEOUT_MS } from '@/core/api/ApiFailure';
import { call } from '@/core/api/call';
import { isId, isOpinion, isUser, validRows } from '@/core/api/checks';
import { type FormPart, formOf } from '@/core/api/form';
import { pageResult } from '@/core/api/pages';
import { upload } from '@/core/api/upload';
import type { AgoraRecord } from '@/core/records/agoras';
import type { OpinionRecord } from '@/core/records/opinions';
import type { PageResult } from '@/core/records/page';
import type { UserRow, UserRowWithRelations } from '@/core/records/profile';
import type { SearchCounts, SearchResults } from '@/core/records/search';
import { uniquePeople } from '@/core/records/uniqueBy';

export type Kind = keyof SearchCounts;

export type LoadResults<Row> = (search: string, page: number, signal?: AbortSignal) => Promise<PageResult<Row>>;

const ask = <Answer>(path: string, search: string, signal?: AbortSignal) =>
  call<Answer>(`api/search/${path}`, { method: 'POST', body: { search }, signal });

/** A form holds no file, so it has the time of any call. */
const post = async <Answer>(path: string, fields: FormPart[], signal?: AbortSignal) =>
  upload<Answer>(`api/search/${path}`, await formOf(fields), { signal, timeoutMs: DEFAULT_TIMEOUT_MS });

export async function searchCounts(search: string, signal?: AbortSignal): Promise<SearchCounts> {
  const answer = await ask<SearchCounts>('search_counts', search, signal);
  const count = (kind: Kind) => Number(answer[kind]) || 0;
  return {
    search_person: count('search_person'),
    search_opinion: count('search_opinion'),
    search_agora: count('search_agora'),
    search_page: count('search_page'),
  };
}

function results<Row>(path: string, kind: Kind, isWhole: (row: Row) => boolean): LoadResults<Row> {
  return async (search, page, signal) => {
    const answer = await ask<SearchResults<Row>>(`${path}?page=${page}`, search, signal);
    return pageResult(answer[kind], isWhole);
  };
}

const searchUsers = results<UserRowWithRelations>('search_users', 'search_person', isUser);

export const searchPeople: LoadResults<UserRowWithRelations> = async (...asked) => {
  const page = await searchUsers(...asked);
  return { ...page, data: page.data.map(withAllRelations) };
};

export const searchOpinions = results<OpinionRecord>('search_opinions', 'search_opinion', isOpinion);

export const searchAgoras = results<AgoraRecord>('search_agoras', 'search_agora', ({ ago_id }) => isId(ago_id));

export const searchPages = results<UserRow>('search_pages', 'search_page', isUser);

/** Whoever meets several criteria may be named several times. */
const usersOnce = <Row extends UserRow>(rows: Row[]) => uniquePeople(validRows(rows, isUser));

export async function searchBadge(criteria: FormPart[], signal?: AbortSignal) {
  const { search_person } = await post<{ search_person: UserRowWithRelations[] }>('search', criteria, signal);
  return usersOnce(search_person).map(withAllRelations);
}

/** Each category keeps the number of its place. The first field is sent even when it is empty. */
export async function searchPagesByCategory([first, second, third]: (number | undefined)[], signal?: AbortSignal) {
  const fields: FormPart[] = [
    ['category_id_1', first ?? ''],
    ['category_id_2', second],
    ['category_id_3', third],
  ];
  const { search_page } = await post<{ search_page: UserRow[] }>('search_page_by_category', fields, signal);
  return usersOnce(search_page);
}
