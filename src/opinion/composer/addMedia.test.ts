import { showAlert } from '@/platform/dialogs';
import { mediaFile } from '@/platform/mediaFile';
import { pictureSize, readMedia } from '@/platform/mediaInfo';
import { pickFile, pickMedia } from '@/platform/picker';
import { wait } from '../../../tests/time';
import { addSharedFile, handleOpenMediaPicker, pickAudioFile } from './addMedia';
import { emptyDraft, opinionSlots } from './draft';
import { createDraftStore } from './draftStore';

jest.mock('@/platform/dialogs');
jest.mock('@/platform/mediaInfo');
jest.mock('@/platform/picker');
beforeEach(() => jest.resetAllMocks());

const file = (name: string) => mediaFile(`file:///${name}`);

test('a shared video is added with its size, length and thumbnail', async () => {
  const video = { ...file('clip.mp4'), width: 720, height: 1280, seconds: 4, thumbnail: 'file:///still.jpg' };
  jest.mocked(readMedia).mockResolvedValue(video);
  const store = createDraftStore(emptyDraft);
  await addSharedFile(store, file('clip.mp4'));
  expect(store.getState().media.sond_picture).toEqual(video);
});

test('a shared picture is added even if its size cannot be read', async () => {
  jest.mocked(pictureSize).mockRejectedValue(new Error('unreadable'));
  const store = createDraftStore(emptyDraft);
  await addSharedFile(store, file('a.jpg'));
  expect(store.getState().media.sond_picture).toEqual(file('a.jpg'));
});

test('when all slots are full, an alert opens instead of the picker, but a file can be replaced', async () => {
  const media = Object.fromEntries(opinionSlots.map((slot) => [slot, file('old.jpg')]));
  const store = createDraftStore({ ...emptyDraft, media });
  await handleOpenMediaPicker(store, 'image');
  expect(showAlert).toHaveBeenCalledTimes(1);
  expect(pickMedia).not.toHaveBeenCalled();

  jest.mocked(pickMedia).mockResolvedValue(file('new.jpg'));
  await handleOpenMediaPicker(store, 'all', 'ATTACHMENT_3');
  expect(store.getState().media.ATTACHMENT_3?.name).toBe('new.jpg');
});

test('a wma file is refused, and the user can pick another', async () => {
  const store = createDraftStore(emptyDraft);
  jest.mocked(pickFile).mockResolvedValueOnce(file('old.wma')).mockResolvedValueOnce(file('song.mp3'));
  const picking = pickAudioFile(store);
  await wait();
  expect(store.getState().pickedAudio).toBeNull();
  const [, , alertOptions] = jest.mocked(showAlert).mock.lastCall!;
  alertOptions?.buttons?.find(({ text }) => text === 'Sélectionner')?.onPress?.();
  await picking;
  expect(store.getState().audioTitle).toBe('song.mp3');
});
