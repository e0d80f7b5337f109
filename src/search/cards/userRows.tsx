import type { ListRenderItem } from 'react-native';
import { SondUserFan } from '@/audience/SondUserFan';
import type { UserRow, UserRowWithRelations } from '@/core/records/profile';
import { BuddyCardSearch } from './BuddyCardSearch';
import { ResultCard } from './ResultCard';

// The rows that the tabs and the forms have in common.

export const userId = ({ user_id }: UserRow) => user_id;

export const renderPerson: ListRenderItem<UserRowWithRelations> = ({ item }) => <BuddyCardSearch person={item} />;

export const renderPage: ListRenderItem<UserRow> = ({ item }) => (
  <ResultCard>
    <SondUserFan {...item} />
  </ResultCard>
);
