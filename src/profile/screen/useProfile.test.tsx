import { act, renderHook, waitFor } from '@testing-library/react-native';
import { suggestionsQuery } from '@/audience/queries';
import { buddyState } from '@/audience/relationState';
import { profileKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { BuddySuggestion } from '@/core/records/audience';
import { dev, withLocalBackEnd } from '../../../tests/localBackEnd';
import { openScreen } from '../../../tests/openScreen';
import { useProfile } from './useProfile';

withLocalBackEnd();

// They are buddies on the local back end.
const VIEWER = 1;
const BEN = 2;
const queryKey = profileKeys.opinionProfile(BEN);
const pages = () => queryClient.getQueryData<{ pages: unknown[] }>(queryKey)?.pages.length;

async function openWithPages(count: number) {
  const { result, unmount } = await renderHook(() => useProfile(BEN), { wrapper: openScreen() });
  await waitFor(() => expect(pages()).toBeGreaterThan(0));
  const loadFurtherPages = async () => {
    while (pages()! < count) await act(() => result.current.opinions.query.fetchNextPage());
  };
  await loadFurtherPages();
  return { result, unmount, loadFurtherPages };
}

describe('the suggestion card of a user', () => {
  const ben = { user_id: BEN, followers: [], invite_sent: [], friends_invited: [], friends_accepted: [] };
  const shownState = () => buddyState(queryClient.getQueryData(suggestionsQuery.queryKey)![0]!);
  beforeEach(() => {
    const requested = { ...ben, invite_received: [{ user_id: VIEWER }] } as unknown as BuddySuggestion;
    queryClient.setQueryData(suggestionsQuery.queryKey, [requested]);
  });

  it('shows that a request was accepted once the profile has loaded', async () => {
    await renderHook(() => useProfile(BEN), { wrapper: openScreen() });
    await waitFor(() => expect(shownState()).toBe('buddies'));
  });

  it('keeps its state while only an older profile is cached', async () => {
    queryClient.setQueryData(profileKeys.userProfile(BEN), { ...ben, invite_received: [], profile: {} });
    await dev('rule', { method: 'GET', path: 'api/profile/user-profile-details/{user_id}', status: 500 });
    await openWithPages(1);
    expect(shownState()).toBe('requestSent');
  });
});

describe('a profile with several pages of opinions', () => {
  beforeEach(() => dev('fill'));

  it('loads only the first one on pull-to-refresh, but all of them after a change', async () => {
    const { result, loadFurtherPages } = await openWithPages(3);
    await act(async () => {
      void result.current.opinions.query.fetchNextPage(); // the refresh must not join this load
      await result.current.refresh();
    });
    expect(pages()).toBe(1);

    await loadFurtherPages();
    await act(() => queryClient.invalidateQueries({ queryKey }));
    expect(pages()).toBe(3);
  });

  it('keeps only the first one when its last screen closes', async () => {
    const [first, second] = [await openWithPages(3), await openWithPages(3)];
    await first.unmount();
    expect(pages()).toBe(3);
    await second.unmount();
    expect(pages()).toBe(1);
  });
});
