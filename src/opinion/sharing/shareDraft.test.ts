import { act, renderHook } from '@testing-library/react-native';
import { mediaFile } from '@/platform/mediaFile';
import { useShareDraft, withAttachment } from './shareDraft';

const files = (...names: string[]) => names.map((name) => mediaFile(`file:///${name}`));

test.each([
  ['a.jpg', 'b.jpg', ['a.jpg', 'b.jpg']],
  ['old.mp3 a.jpg', 'new.mp3', ['a.jpg', 'new.mp3']],
  ['1.jpg 2.jpg 3.jpg 4.jpg 5.jpg 6.jpg 7.jpg', 'late.jpg', null],
])('to a share with %s, %s can be added: %j', (before, late, after) => {
  const add = () => withAttachment(files(...before.split(' ')), files(late)[0]!).map(({ name }) => name);
  if (after) expect(add()).toEqual(after);
  else expect(add).toThrow();
});

test('a published share leaves an empty draft, unless the user has changed it since', async () => {
  const { result } = await renderHook(() => useShareDraft(4));
  await act(() => result.current.change(() => ({ sond_caption: 'À lire', sond_diffusion: 1 })));
  const sent = result.current.draft;
  await act(() => result.current.change(() => ({ sond_caption: 'À lire aussi' })));
  await act(() => result.current.clearPublished(sent));
  expect(result.current.draft).toMatchObject({ sond_caption: 'À lire aussi', sond_diffusion: 1 });

  await act(() => result.current.clearPublished(result.current.draft));
  const reopened = await renderHook(() => useShareDraft(4));
  expect(reopened.result.current.draft).toEqual({ sond_caption: '', sond_diffusion: 0, attachments: [] });
});
