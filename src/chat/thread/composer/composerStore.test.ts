import { compress } from '@/platform/compressor';
import { showAlert } from '@/platform/dialogs';
import { mediaFile } from '@/platform/mediaFile';
import { sendDraft } from '../../messages/sending';
import { Thread } from '../../messages/Thread';
import { createComposer } from './composerStore';

jest.mock('../../messages/sending', () => ({ sendDraft: jest.fn() }));
jest.mock('@/platform/compressor', () => ({ compress: jest.fn() }));
jest.mock('@/platform/dialogs');
jest.mock('@/platform/files', () => ({ fileSize: async () => 9 }));
jest.mock('@/platform/mediaInfo', () => ({}));

let composer: ReturnType<typeof createComposer>;
let close: () => void;
const state = () => composer.store.getState();
const file = (name: string) => mediaFile(`file:///${name}`);

beforeEach(() => {
  jest.resetAllMocks();
  composer = createComposer(new Thread(2));
  close = composer.open();
});

test.each([
  ['a.jpg b.mp4', 'a.jpg b.mp4'],
  ['a.jpg b.jpg c.pdf', 'c.pdf'],
  ['c.pdf a.jpg', 'a.jpg'],
  ['d.mp3 a.jpg', 'a.jpg'],
])('of %s it holds what one message can carry: %s', (picked, held) => {
  picked.split(' ').forEach((name) => composer.addFile(file(name)));
  expect(state().files.map(({ name }) => name)).toEqual(held.split(' '));
});

test('nothing leaves while a file is compressed, and a second press sends nothing', async () => {
  let finish!: (uri: string) => void;
  jest.mocked(compress).mockReturnValue(new Promise((resolve) => (finish = resolve)));
  const adding = composer.addCompressed(file('a.jpg'));
  await composer.onSendMessage();
  expect(showAlert).toHaveBeenCalledTimes(1);
  finish('file:///small.jpg');
  await adding;
  await Promise.all([composer.onSendMessage(), composer.onSendMessage()]);
  expect(jest.mocked(sendDraft).mock.calls).toMatchObject([[{}, { files: [{ uri: 'file:///small.jpg' }] }, {}]]);
});

test('a failed message comes back only into a composer that is open and empty', async () => {
  composer.setText('one');
  await composer.onSendMessage();
  const [, draft, takeBack] = jest.mocked(sendDraft).mock.lastCall!;
  composer.setText('two');
  expect([takeBack(draft), state().text]).toEqual([false, 'two']);
  composer.setText('');
  expect([takeBack(draft), state().text]).toEqual([true, 'one']);
  composer.setText('');
  close();
  expect(takeBack(draft)).toBe(false);
});

test('what is shared in joins what was typed', async () => {
  composer.setText('Look:');
  await composer.getSharedContent({ text: '"50%" & more' });
  await composer.getSharedContent({ file: file('a.PNG') });
  await composer.getSharedContent({ file: file('c.pdf') });
  expect(state()).toMatchObject({ text: 'Look: "50%" & more', files: [{ mimeType: 'image/png', width: 512 }] });
});
