import { render, screen } from '@testing-library/react-native';
import type { Story } from '@/core/records/stories';
import { openScreen } from '../../../tests/openScreen';
import { StoryFooter } from './StoryFooter';

it.each([
  ["somebody else's story", false, null],
  ["one's own", true, undefined],
  ["one's own that nobody has seen", true, []],
])('needs no viewers to show %s', async (_name, isOwn, viewers) => {
  const story = { story_id: 1, attach_type: 'image', caption_text: 'Bonjour', views_count: 0, viewers };
  await render(<StoryFooter story={story as unknown as Story} isOwn={isOwn} />, { wrapper: openScreen() });
  expect(screen.getByText('Bonjour')).toBeOnTheScreen();
  expect(screen.queryAllByLabelText('Vues, 0')).toHaveLength(isOwn ? 1 : 0);
});
