import { opinionKeys } from '@/core/cache/keys';
import { FailedScreen } from '@/core/ui/FailedScreen';
import { Screen } from '@/core/ui/Screen';
import { Header } from '@/header/Header';
import { useText } from '@/i18n/i18n';
import { fetchPublicOpinions } from './api';
import { OpinionList } from './OpinionList';
import { useOpinionList } from './useOpinionList';

/** All public opinions, newest first. Each visit loads the list again, and each reload starts over with one page. */
export function Public() {
  const text = useText();
  const list = useOpinionList(opinionKeys.list('Public'), fetchPublicOpinions, { gcTime: 0, pages: 1 });
  const { isLoadingError, refetch } = list.query;
  return (
    <Screen>
      <Header />
      {isLoadingError ? (
        <FailedScreen onRetry={() => void refetch()} />
      ) : (
        <OpinionList list={list} sourceFrom="Public" loadingText={text('opinion:loadingRecent')} empty={null} />
      )}
    </Screen>
  );
}
