import { mediaFile } from '@/platform/mediaFile';
import { createDraft, draftWithMedia, returnWords } from './storyDraft';

const picture = mediaFile('file:///a.jpg');

test('the words of a text story become the caption of a picture, and return when the picture is discarded', () => {
  const written = createDraft();
  written.setState({ text: 'Un mot' });
  const draft = draftWithMedia(picture, written, false);
  expect([draft.getState().text, written.getState().text]).toEqual(['Un mot', '']);
  draft.setState({ text: 'Un mot de plus' });
  returnWords({ draft, isFromCamera: false }, written);
  expect(written.getState().text).toBe('Un mot');
});

test('returned words do not replace a newer text story', () => {
  const written = createDraft();
  written.setState({ text: 'Ancien' });
  const draft = draftWithMedia(picture, written, false);
  written.setState({ text: 'Nouveau' });
  returnWords({ draft, isFromCamera: true }, written);
  expect(written.getState().text).toBe('Nouveau');
});
