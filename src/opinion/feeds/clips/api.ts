import { infiniteQueryOptions } from '@tanstack/react-query';
import { call } from '@/core/api/call';
import { isId, isUser } from '@/core/api/checks';
import { pageResult, pagingOptions } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import { opinionKeys } from '@/core/cache/keys';
import type { OpinionRecord, OpinionsAnswer } from '@/core/records/opinions';

const isValidClip = (clip: OpinionRecord) => isId(clip.sond_id) && isUser(clip.user);

async function fetchClips(user_id: number | undefined, page: number, signal: AbortSignal) {
  const path =
    user_id === undefined
      ? `opinion-clips?page=${page}`
      : `opinion-clips-profil/${segment(user_id)}${page > 1 ? `?page=${page}` : ''}`;
  const { opinions } = await call<OpinionsAnswer>(`api/v2/opinion/${path}`, { signal });
  const clips = pageResult(opinions, isValidClip);
  // An empty page is the last one, even if the answer names a next page.
  return opinions.data.length > 0 ? clips : { ...clips, nextPage: null };
}

/** The clips of all users, or of one. Each pager has its own cache entry, which is deleted when the pager closes. */
export const clipsQuery = (pager: string, user_id?: number) =>
  infiniteQueryOptions({
    queryKey: opinionKeys.clips(pager, user_id),
    queryFn: ({ pageParam, signal }) => fetchClips(user_id, pageParam, signal),
    ...pagingOptions,
    gcTime: 0,
    refetchOnReconnect: ({ state }) => !state.data, // a refetch could replace the visible clip
  });
