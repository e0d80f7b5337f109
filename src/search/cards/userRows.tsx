import type { ListRenderItem } from 'react-native';
import { SondUserFan } from '@/audience/SondUserFan';
import type { UserRow, UserRowWithRelations } from '@/core/records/profile';
import { BuddyCardSearch } from './BuddyCardSearch';
import { ResultCard } from './ResultCard';

// Rows for people and pages, used by the result tabs and by the search forms.

export const userId = ({ user_id }: UserRow) => user_id;

export const renderPerson: ListRenderItem<UserRowWithRelations> = ({ item }) => <BuddyCardSearch person={item} />;

/** Unlike a person, a page has only the button to become a fan. */
export const renderPage: ListRenderItem<UserRow> = ({ item }) => (
  <ResultCard>
    <SondUserFan {...item} />
  </ResultCard>
);
