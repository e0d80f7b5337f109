import type { ListRenderItem } from 'react-native';
import type { AgoraRecord } from '@/core/records/agoras';
import type { OpinionRecord } from '@/core/records/opinions';
import { searchAgoras, searchOpinions, searchPages, searchPeople } from './api';
import { AgoraSearchCard } from './cards/AgoraSearchCard';
import { OpinionSearchCard } from './cards/OpinionSearchCard';
import { renderPage, renderPerson, userId } from './cards/userRows';
import { ResultList } from './ResultList';

const opinionId = ({ sond_id }: OpinionRecord) => sond_id;
const renderOpinion: ListRenderItem<OpinionRecord> = ({ item }) => <OpinionSearchCard opinion={item} />;

const agoraId = ({ ago_id }: AgoraRecord) => ago_id;
const renderAgora: ListRenderItem<AgoraRecord> = ({ item }) => <AgoraSearchCard agora={item} />;

export function SearchPeople() {
  return <ResultList kind="search_person" load={searchPeople} idOf={userId} renderItem={renderPerson} />;
}

export function SearchOpinion() {
  return <ResultList kind="search_opinion" load={searchOpinions} idOf={opinionId} renderItem={renderOpinion} />;
}

export function SearchAgora() {
  return (
    <ResultList
      kind="search_agora"
      load={searchAgoras}
      idOf={agoraId}
      renderItem={renderAgora}
      onEndReachedThreshold={5}
    />
  );
}

export function SearchPage() {
  return <ResultList kind="search_page" load={searchPages} idOf={userId} renderItem={renderPage} />;
}
