import type { PageEnvelope } from './page';
import type { Civility, UserRowWithRelations } from './profile';

export type SearchCounts = Record<'search_person' | 'search_opinion' | 'search_agora' | 'search_page', number>;

/** One page of results. Its key is the kind of the search. */
export type SearchResults<Row> = Partial<Record<keyof SearchCounts, PageEnvelope<Row>>>;

/** `page_moderation_requests`: the page's pending requests to this user. If empty, the user can be invited. */
export type PageAdminCandidate = UserRowWithRelations & { page_moderation_requests: { up_id: number }[] };

export type MentionSuggestion = {
  /** The user_id or ago_id. */
  id: number;
  /** The given and family name, or the agora's title. */
  name: string;
  type: 'agora' | 'user';
  /** May start with @. Null for an agora. */
  username: string | null;
  picture: string | null;
  user_civility: Civility | '' | null;
};
