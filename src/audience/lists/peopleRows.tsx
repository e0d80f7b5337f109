import type { ListRenderItemInfo } from 'react-native';
import type { AnyUserRow } from '@/core/records/profile';
import type { ListName } from '../audienceLists';
import { AudienceCard } from './AudienceCard';

/** How a list draws its people, whether it has them page by page, as of `loadedAt`, or all at once. */
export const peopleRows = (list: ListName, owner: number, loadedAt?: number) =>
  ({
    renderItem: ({ item }: ListRenderItemInfo<AnyUserRow>) => (
      <AudienceCard person={item} list={list} owner={owner} loadedAt={loadedAt} />
    ),
    // Every row that is drawn asks how the viewer stands to that person.
    windowSize: 5,
    showsVerticalScrollIndicator: false,
    keyboardShouldPersistTaps: 'handled',
    automaticallyAdjustKeyboardInsets: true,
  }) as const;
