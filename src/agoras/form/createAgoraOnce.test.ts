import { ApiFailure } from '@/core/api/ApiFailure';
import { getAgoraList } from '@/core/cache/myAgoras';
import { createAgora } from '../api';
import { createAgoraOnce } from './createAgoraOnce';

jest.mock('../api');
jest.mock('@/core/cache/myAgoras');
jest.mock('@/core/api/retry');

const fields = { ago_title: 'Le banc ', ago_presentation: 'Un banc.', ago_private: true };

it.each([
  ['returns the new agora after a lost answer', [7, 8], 8],
  ['fails if no agora was created, although an older one has the same title', [7], undefined],
])('%s', async (_, after, created) => {
  const listed = (ids: number[]) =>
    ({ agoras: ids.map((ago_id) => ({ ago_id, ago_title: 'Le banc' })) }) as Awaited<ReturnType<typeof getAgoraList>>;
  jest.mocked(createAgora).mockClear().mockRejectedValue(new ApiFailure('timeout', 'Lost'));
  jest
    .mocked(getAgoraList)
    .mockResolvedValueOnce(listed([7]))
    .mockRejectedValueOnce(new ApiFailure('timeout', 'Lost too'))
    .mockResolvedValue(listed(after));
  const creating = createAgoraOnce(fields);
  await (created
    ? expect(creating).resolves.toMatchObject({ ago_id: created })
    : expect(creating).rejects.toThrow('Lost'));
  expect(createAgora).toHaveBeenCalledTimes(1);
});
