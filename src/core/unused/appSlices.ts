import type { AgoraRecord } from '../records/agoras';
import type { OpinionRecord } from '../records/opinions';
import type { UserRow } from '../records/profile';
import { slice } from '../store/slice';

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

/** What one screen registers so that another can update it. The last registration holds. */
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
