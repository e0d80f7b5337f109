import { mediaFile } from '@/platform/mediaFile';
import { createDraft, draftWithMedia, returnCaption } from './storyDraft';

const picture = mediaFile('file:///a.jpg');

test('a text story becomes the caption of a picture, and returns without later changes if that is discarded', () => {
  const textStory = createDraft();
  textStory.setState({ text: 'Un mot' });
  const draft = draftWithMedia(picture, textStory, { isWriting: false });
  expect([draft.getState().text, textStory.getState().text]).toEqual(['Un mot', '']);
  draft.setState({ text: 'Un mot de plus' });
  returnCaption({ draft }, textStory);
  expect(textStory.getState().text).toBe('Un mot');
});

test('the caption does not return if there is a newer text story', () => {
  const textStory = createDraft();
  textStory.setState({ text: 'Ancien' });
  const draft = draftWithMedia(picture, textStory, { isWriting: false });
  textStory.setState({ text: 'Nouveau' });
  returnCaption({ draft }, textStory);
  expect(textStory.getState().text).toBe('Nouveau');
});
