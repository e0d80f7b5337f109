import { withAllRelations } from '@/audience/relationState';
import { DEFAULT_TIMEOUT_MS } from '@/core/api/ApiFailure';
import { call } from '@/core/api/call';
import { isId, isOpinion, isUser, validRows } from '@/core/api/checks';
import { formOf, type FormPart } from '@/core/api/form';
import { pageResult } from '@/core/api/pages';
import { upload } from '@/core/api/upload';
import type { AgoraRecord } from '@/core/records/agoras';
import type { OpinionRecord } from '@/core/records/opinions';
import type { PageResult } from '@/core/records/page';
import type { UserRow, UserRowWithRelations } from '@/core/records/profile';
import type { SearchCounts, SearchResults } from '@/core/records/search';
import { uniquePeople } from '@/core/records/uniqueBy';

export type ResultKind = keyof SearchCounts;

export type LoadResults<Row> = (search: string, page: number, signal?: AbortSignal) => Promise<PageResult<Row>>;

const postSearch = <Answer>(path: string, search: string, signal?: AbortSignal) =>
  call<Answer>(`api/search/${path}`, { method: 'POST', body: { search }, signal });

/** These forms contain no files, so they don't need the longer timeout of an upload. */
const postForm = async <Answer>(path: string, fields: FormPart[], signal?: AbortSignal) =>
  upload<Answer>(`api/search/${path}`, await formOf(fields), { signal, timeoutMs: DEFAULT_TIMEOUT_MS });

export async function searchCounts(search: string, signal?: AbortSignal): Promise<SearchCounts> {
  const answer = await postSearch<SearchCounts>('search_counts', search, signal);
  const count = (kind: ResultKind) => Number(answer[kind]) || 0;
  return {
    search_person: count('search_person'),
    search_opinion: count('search_opinion'),
    search_agora: count('search_agora'),
    search_page: count('search_page'),
  };
}

/** Creates the function that loads one page of results of this kind. */
function resultLoader<Row>(path: string, kind: ResultKind, isValid: (row: Row) => boolean): LoadResults<Row> {
  return async (search, page, signal) => {
    const answer = await postSearch<SearchResults<Row>>(`${path}?page=${page}`, search, signal);
    return pageResult(answer[kind] ?? null, isValid); // without results, the page may be missing
  };
}

const searchUsers = resultLoader<UserRowWithRelations>('search_users', 'search_person', isUser);

export const searchPeople: LoadResults<UserRowWithRelations> = async (...request) => {
  const page = await searchUsers(...request);
  return { ...page, data: page.data.map(withAllRelations) };
};

export const searchOpinions = resultLoader<OpinionRecord>('search_opinions', 'search_opinion', isOpinion);

export const searchAgoras = resultLoader<AgoraRecord>('search_agoras', 'search_agora', ({ ago_id }) => isId(ago_id));

export const searchPages = resultLoader<UserRow>('search_pages', 'search_page', isUser);

/** The back end may list a user several times: once for each criterion that matches. */
const withoutDuplicates = <Row extends UserRow>(rows: Row[]) => uniquePeople(validRows(rows, isUser));

/** Finds people by their badges and other criteria. */
export async function searchBadge(criteria: FormPart[], signal?: AbortSignal) {
  const { search_person } = await postForm<{ search_person: UserRowWithRelations[] }>('search', criteria, signal);
  return withoutDuplicates(search_person).map(withAllRelations);
}

/** Each category is sent with the number of its dropdown. */
export async function searchPagesByCategory([first, second, third]: (number | undefined)[], signal?: AbortSignal) {
  const fields: FormPart[] = [
    ['category_id_1', first ?? ''], // the API always expects this field
    ['category_id_2', second],
    ['category_id_3', third],
  ];
  const { search_page } = await postForm<{ search_page: UserRow[] }>('search_page_by_category', fields, signal);
  return withoutDuplicates(search_page);
}
