import { bookmarkKeys } from '@/core/cache/keys';
import { useSession } from '@/core/session/session';
import { EmptyState } from '@/core/ui/EmptyState';
import { Screen } from '@/core/ui/Screen';
import { useInLanguage } from '@/i18n/i18n';
import { fetchBookmarks } from './api';
import { OpinionList } from './OpinionList';
import { useOpinionList } from './useOpinionList';

export function Bookmark() {
  const inLanguage = useInLanguage();
  const me = useSession((state) => state.user.user_id);
  const list = useOpinionList(bookmarkKeys.bookmarks(me), fetchBookmarks);
  return (
    <Screen title={inLanguage('Favoris', 'Favorite')}>
      <OpinionList
        list={list}
        sourceFrom="Bookmark"
        loadingText={inLanguage('Chargement...', 'Loading...')}
        empty={
          <EmptyState
            icon={{ set: 'MaterialCommunityIcons', name: 'bookmark-multiple-outline' }}
            text={inLanguage('Aucune opinion favoris disponible', 'No favorite opinions available')}
          />
        }
      />
    </Screen>
  );
}
