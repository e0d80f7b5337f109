import { render, screen } from '@testing-library/react-native';
import type { Story } from '@/core/records/stories';
import { openScreen } from '../../../tests/openScreen';
import { StoryFooter } from './StoryFooter';

it.each([
  ["another user's story", false, null],
  ['an own story', true, undefined],
  ['an own story without views', true, []],
])('shows %s, although the answer has no viewers', async (_, isOwn, viewers) => {
  const story = { story_id: 1, attach_type: 'image', caption_text: 'Bonjour', views_count: 0, viewers };
  await render(<StoryFooter story={story as unknown as Story} isOwn={isOwn} />, { wrapper: openScreen() });
  expect(screen.getByText('Bonjour')).toBeOnTheScreen();
  expect(screen.queryAllByLabelText('Vues, 0')).toHaveLength(isOwn ? 1 : 0);
});
