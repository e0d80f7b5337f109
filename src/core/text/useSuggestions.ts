import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { loadPage } from '../api/pages';
import type { MentionSuggestion } from '../records/search';
import { matchesSearch } from './matchesSearch';

export const SHORTEST_KEYWORD = 3;
const TYPING_PAUSE_MS = 500;

type Held = { keyword: string; rows: MentionSuggestion[]; nextPage: number | null };

const isWhole = ({ id, name }: MentionSuggestion) => typeof name === 'string' && /^\d+$/.test(String(id));

const searchTag = async (keyword: string, page: number, signal: AbortSignal) =>
  loadPage<MentionSuggestion>(`api/search/tag?search=${encodeURIComponent(keyword)}`, null, page, { signal, isWhole });

/** A person and an agora may have the same id. */
const unique = (rows: MentionSuggestion[]) => [
  ...new Map(rows.map((row) => [`${row.type === 'agora'} ${row.id}`, row])).values(),
];

/** People and agoras to mention. Those of the last answer are narrowed at once, and stay when a search fails. */
export function useSuggestions(keyword: string) {
  const [held, setHeld] = useState<Held>({ keyword: '', rows: [], nextPage: null });
  const [isLoading, setLoading] = useState(false);
  const running = useRef<AbortController>(null);

  async function load(page: number) {
    running.current?.abort();
    const request = new AbortController();
    running.current = request;
    setLoading(true);
    const answer = await searchTag(keyword, page, request.signal).catch(() => null);
    if (request.signal.aborted) return;
    running.current = null;
    setLoading(false);
    if (!answer) return;
    const rows = unique([...answer.data, ...(page > 1 ? held.rows : [])]);
    setHeld({ keyword, rows, nextPage: answer.nextPage });
  }

  const fetchSuggestion = useEffectEvent(() => load(1));
  useEffect(() => {
    if (keyword.length < SHORTEST_KEYWORD) return;
    const pause = setTimeout(() => fetchSuggestion(), TYPING_PAUSE_MS);
    return () => {
      clearTimeout(pause);
      running.current?.abort();
      running.current = null;
      setLoading(false);
    };
  }, [keyword]);

  function loadMoreSuggestion() {
    if (held.keyword === keyword && held.nextPage && !running.current) void load(held.nextPage);
  }

  // What came for this very text is right, also where the back end reads it otherwise, such as without its accents.
  const isAnswer = held.keyword === keyword;
  const rows = held.rows.filter(({ name }) => isAnswer || matchesSearch(name, keyword));
  return { rows, isLoading, loadMoreSuggestion };
}
