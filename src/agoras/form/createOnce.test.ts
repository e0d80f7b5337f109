import { ApiFailure } from '@/core/api/ApiFailure';
import { createAgora, editAgora, getAgoraList } from '../api';
import { createOnce } from './createOnce';

jest.mock('../api');

it('gives back the agora whose answer was lost, with what was changed since', async () => {
  const first = { ago_title: 'Le banc ', ago_presentation: 'Un banc.', ago_private: true };
  const second = { ago_title: 'Le banc vert', ago_presentation: 'Un banc.', ago_private: false };
  jest.mocked(createAgora).mockRejectedValueOnce(new ApiFailure('offline', 'Lost'));
  jest.mocked(getAgoraList).mockResolvedValue({
    agoras: [{ ago_id: 7, ago_title: 'Le banc' }], // without the blank
    requests: [],
    invitations: [],
  } as unknown as Awaited<ReturnType<typeof getAgoraList>>);

  const create = createOnce();
  await expect(create(first)).rejects.toThrow('Lost');
  expect(await create(second)).toEqual({ ago_id: 7, ago_title: 'Le banc vert' });
  expect(editAgora).toHaveBeenCalledWith(7, second);
  expect(createAgora).toHaveBeenCalledTimes(1);
});
