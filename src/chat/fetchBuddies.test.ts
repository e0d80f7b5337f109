import { renderHook, waitFor } from '@testing-library/react-native';
import { loadBuddies } from '@/audience/loadRelations';
import { queryClient } from '@/core/cache/queryClient';
import { useBuddies } from './fetchBuddies';

jest.mock('@/audience/loadRelations');

afterEach(() => queryClient.clear());

it('reloads the buddies when the user begins to choose one, since the relation may have ended just now', async () => {
  const answerWith = (...ids: number[]) =>
    jest.mocked(loadBuddies).mockResolvedValue(ids.map((user_id) => ({ user_id })) as never);
  answerWith(2, 3);
  const { result, rerender } = await renderHook((isChoosing: boolean) => useBuddies(isChoosing), {
    initialProps: false,
  });
  const offered = () => result.current.map(({ user_id }) => user_id);
  await waitFor(() => expect(offered()).toEqual([2, 3]));
  answerWith(3, 4);
  const now = Date.now();
  jest.spyOn(Date, 'now').mockReturnValue(now + 60_000);
  await rerender(true);
  await waitFor(() => expect(offered()).toEqual([3, 4]));
});
