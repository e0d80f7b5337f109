import { mediaFile } from '@/platform/mediaFile';
import { createDraft, draftWithMedia, returnCaption } from './storyDraft';

const picture = mediaFile('file:///a.jpg');

test('the words of a text story become the caption of a picture, and return when the picture is discarded', () => {
  const textStory = createDraft();
  textStory.setState({ text: 'Un mot' });
  const draft = draftWithMedia(picture, textStory, { isWriting: false });
  expect([draft.getState().text, textStory.getState().text]).toEqual(['Un mot', '']);
  draft.setState({ text: 'Un mot de plus' });
  returnCaption({ draft, isFromCamera: false }, textStory);
  expect(textStory.getState().text).toBe('Un mot');
});

test('returned words do not replace a newer text story', () => {
  const textStory = createDraft();
  textStory.setState({ text: 'Ancien' });
  const draft = draftWithMedia(picture, textStory, { isWriting: false });
  textStory.setState({ text: 'Nouveau' });
  returnCaption({ draft, isFromCamera: true }, textStory);
  expect(textStory.getState().text).toBe('Nouveau');
});
