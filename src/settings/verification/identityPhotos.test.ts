import { renderHook } from '@testing-library/react-native';
import { useArrivingFiles } from '@/core/media/pendingFiles';
import { compress } from '@/platform/compressor';
import { showAlert } from '@/platform/dialogs';
import type { MediaFile } from '@/platform/mediaFile';
import { pickMedia } from '@/platform/picker';
import { createIdentityPhotos, type Side } from './identityPhotos';

/** The files on the phone. A photo "a" is compressed to the file "small a". */
const mockFiles = new Set<string>();
const write = (uri: string) => (mockFiles.add(uri), uri);

jest.mock('@/platform/picker', () => ({ pickMedia: jest.fn() }));
jest.mock('@/platform/dialogs');
jest.mock('@/platform/compressor', () => ({ compress: jest.fn() }));
jest.mock('@/platform/files', () => ({ deleteCopy: (uri: string) => mockFiles.delete(uri) }));

beforeEach(() => {
  mockFiles.clear();
  jest.mocked(compress).mockImplementation(async (_kind, uri) => write(`small ${uri}`));
});

let picks = 0;

/** Presses the frame of a side, and picks the photo `uri`. */
function pick(photos: ReturnType<typeof createIdentityPhotos>, side: Side, uri: string) {
  const askedAt = ++picks;
  jest.mocked(pickMedia).mockImplementationOnce(async () => ({ uri: write(uri), askedAt }) as MediaFile);
  return photos.pick(side);
}

test('a picked photo replaces the one of its side, and only the shown photos stay on the phone', async () => {
  const photos = createIdentityPhotos();
  await pick(photos, 'back', 'old back');
  await pick(photos, 'front', 'old front');
  await pick(photos, 'back', 'new back');
  expect(photos.store.getState()).toEqual({ front: 'small old front', back: 'small new back' });
  photos.remove('front');
  await pick(photos, 'front', 'new front');
  expect(photos.store.getState()).toEqual({ front: 'small new front', back: 'small new back' });
  expect([...mockFiles]).toEqual(['small new back', 'small new front']);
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
  let finishSlow = (_uri: string) => {};
  jest.mocked(compress).mockReturnValueOnce(new Promise((resolve) => (finishSlow = resolve)));
  const slow = pick(photos, 'front', 'slow');
  await pick(photos, 'front', 'later');
  finishSlow(write('small slow'));
  await slow;
  expect(photos.store.getState().front).toBe('small later');
  expect([...mockFiles]).toEqual(['small later']);
});

test('a photo that needs no compression is kept, and one that cannot be compressed is deleted', async () => {
  const photos = createIdentityPhotos();
  jest.mocked(compress).mockResolvedValueOnce('small already').mockRejectedValueOnce(new Error('broken'));
  await pick(photos, 'front', 'small already');
  await pick(photos, 'back', 'broken');
  expect(showAlert).toHaveBeenCalledTimes(1);
  expect(photos.store.getState()).toEqual({ front: 'small already', back: '' });
  expect([...mockFiles]).toEqual(['small already']);
});

test('after the screen is left, a late pick is deleted at once, and photos being sent after the upload', async () => {
  const photos = createIdentityPhotos();
  await pick(photos, 'front', 'sent');
  await photos.keepDuring(async () => {
    const picking = pick(photos, 'front', 'late');
    photos.discard();
    await picking;
    expect([...mockFiles]).toEqual(['small sent']);
  });
  expect(mockFiles.size).toBe(0);
});
