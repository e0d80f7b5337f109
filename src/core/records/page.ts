/** The server sends 0 and 1 or true and false, so check only whether a flag is truthy. */
export type Flag = 0 | 1 | boolean;

/** The answer of most calls. Its other fields exist only after a success. */
export type Answer<Fields = unknown> = ({ success: true } & Fields) | { success: false };

/** One page of a list as the server sends it. The URLs are null at both ends of the list. */
export type PageEnvelope<Row> = {
  data: Row[];
  current_page: number;
  next_page_url: string | null;
  prev_page_url: string | null;
};

/** One page of a list in the cache. */
export type PageResult<Row> = {
  data: Row[];
  /**
   * The ids of all rows that the server sent, also of those removed since. Joined, since pages are only compared by them.
   * Missing on pages that the app has created.
   */
  receivedIds?: string;
  nextPage: number | null;
  prevPage: number | null;
};
