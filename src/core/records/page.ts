/** Records of the back end carry 0 and 1, or true and false: ask for its truth alone. */
export type Flag = 0 | 1 | boolean;

/** What most calls answer. The rest of the answer is there only when the call succeeded. */
export type Answer<Fields = unknown> = ({ success: true } & Fields) | { success: false };

/** One page of a list as the back end sends it; the addresses are null at the ends. */
export type PageEnvelope<Row> = {
  data: Row[];
  current_page: number;
  next_page_url: string | null;
  prev_page_url: string | null;
};

/** One page of a cached list. */
export type PageResult<Row> = {
  data: Row[];
  /** The ids of all rows that came, also of those that are left out or have gone since. A page of the app's own has none. */
  sent?: string;
  nextPage: number | null;
  prevPage: number | null;
};
