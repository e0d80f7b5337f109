import { compress } from '@/platform/compressor';
import { createIdentityPhotos } from './identityPhotos';

/** What lies on the phone. */
const mockFiles = new Set<string>();
let mockPicks = 0;
const mockWrite = (uri: string) => (mockFiles.add(uri), uri);

jest.mock('@/platform/picker', () => ({ pickMedia: async () => ({ uri: mockWrite(`${++mockPicks}`) }) }));
jest.mock('@/platform/compressor', () => ({ compress: jest.fn() }));
jest.mock('@/platform/files', () => ({ deleteCopy: (uri: string) => mockFiles.delete(uri) }));

beforeEach(() => {
  mockFiles.clear();
  mockPicks = 0;
  jest.mocked(compress).mockImplementation(async (_kind, uri) => mockWrite(`small ${uri}`));
});

test('a pick fills its side; only what is shown stays on the phone', async () => {
  const photos = createIdentityPhotos();
  for (const side of ['back', 'front', 'back'] as const) await photos.pick(side);
  expect(photos.store.getState()).toEqual({ front: 'small 2', back: 'small 3' });
  photos.remove('front');
  await photos.pick('front');
  expect(photos.store.getState()).toEqual({ front: 'small 4', back: 'small 3' });
  expect([...mockFiles]).toEqual(['small 3', 'small 4']);
  photos.discard();
  expect(mockFiles.size).toBe(0);
});

test('a picture that is small enough is kept; one that cannot be compressed is deleted', async () => {
  const photos = createIdentityPhotos();
  jest.mocked(compress).mockResolvedValueOnce('1').mockRejectedValueOnce(new Error('broken'));
  await photos.pick('front');
  await expect(photos.pick('back')).rejects.toThrow('broken');
  expect([photos.store.getState(), [...mockFiles]]).toEqual([{ front: '1', back: '' }, ['1']]);
});

test('leaving deletes a pick that ends later, and what is being sent only once it has left', async () => {
  const photos = createIdentityPhotos();
  await photos.pick('front');
  await photos.keepDuring(async () => {
    const picking = photos.pick('front');
    photos.discard();
    await picking;
    expect([...mockFiles]).toEqual(['small 1']);
  });
  expect(mockFiles.size).toBe(0);
});
