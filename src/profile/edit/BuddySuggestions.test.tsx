import { render, screen } from '@testing-library/react-native';
import type { MentionBuddy } from '@/core/records/profile';
import { storage } from '@/core/storage/storage';
import { openScreen } from '../../../tests/openScreen';
import { BuddySuggestions } from './BuddySuggestions';

it.each([
  ['lucia', 1],
  ['lucía f', 1],
  ['Fontecha lu', 1],
  ['lf9', 1],
  ['lucia m', 0],
])('typing "@%s" suggests %i buddies', async (keyword, found) => {
  storage.buddies.set([
    { id: 4, name: 'lf9', user_username: 'lf9', user_surname: 'Lucía', user_name: 'Fontecha' } as MentionBuddy,
  ]);
  await render(<BuddySuggestions keyword={keyword} onChoose={() => {}} />, { wrapper: openScreen() });
  expect(screen.queryAllByRole('link')).toHaveLength(found);
});
