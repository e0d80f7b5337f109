import { renderHook } from '@testing-library/react-native';
import { useArrivingFiles } from '@/core/media/pendingFiles';
import { compress } from '@/platform/compressor';
import { showAlert } from '@/platform/dialogs';
import { pickMedia } from '@/platform/picker';
import { createIdentityPhotos } from './identityPhotos';

/** The files on the phone. */
const mockFiles = new Set<string>();
let mockPicks = 0;
const mockWrite = (uri: string) => (mockFiles.add(uri), uri);

jest.mock('@/platform/picker', () => ({
  pickMedia: jest.fn(async () => ({ uri: mockWrite(`${++mockPicks}`), askedAt: mockPicks })),
}));
jest.mock('@/platform/dialogs');
jest.mock('@/platform/compressor', () => ({ compress: jest.fn() }));
jest.mock('@/platform/files', () => ({ deleteCopy: (uri: string) => mockFiles.delete(uri) }));

beforeEach(() => {
  mockFiles.clear();
  mockPicks = 0;
  jest.mocked(compress).mockImplementation(async (_kind, uri) => mockWrite(`small ${uri}`));
});

test('a picked photo replaces the one of its side, and only the shown photos stay on the phone', async () => {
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

test('photos that are still arriving are named after their side', async () => {
  const photos = createIdentityPhotos();
  const neverArrive: typeof pickMedia = (_, onChosen) => (onChosen!(), new Promise(() => {}));
  jest.mocked(pickMedia).mockImplementationOnce(neverArrive).mockImplementationOnce(neverArrive);
  void photos.pick('front');
  void photos.pick('back');
  const { result } = await renderHook(() => useArrivingFiles(photos.store));
  expect(result.current.map(({ name }) => name)).toEqual(['la photo du recto', 'la photo du verso']);
});

test('a slow photo does not replace one that was chosen after it', async () => {
  const photos = createIdentityPhotos();
  let arrive = (_uri: string) => {};
  jest.mocked(compress).mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)));
  const slow = photos.pick('front');
  await photos.pick('front');
  arrive(mockWrite('small 1'));
  await slow;
  expect(photos.store.getState().front).toBe('small 2');
  expect([...mockFiles]).toEqual(['small 2']);
});

test('a photo that needs no compression is kept, and one that cannot be compressed is deleted', async () => {
  const photos = createIdentityPhotos();
  jest.mocked(compress).mockResolvedValueOnce('1').mockRejectedValueOnce(new Error('broken'));
  await photos.pick('front');
  await photos.pick('back');
  expect(showAlert).toHaveBeenCalledTimes(1);
  expect({ ...photos.store.getState(), files: [...mockFiles] }).toEqual({ front: '1', back: '', files: ['1'] });
});

test('after the screen is left, a late pick is deleted at once, and photos being sent after the upload', async () => {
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
