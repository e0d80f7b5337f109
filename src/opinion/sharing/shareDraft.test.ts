import { act, renderHook } from '@testing-library/react-native';
import { useShareDraft } from './shareDraft';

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
