import { compress } from '@/platform/compressor';
import { showAlert } from '@/platform/dialogs';
import { mediaFile } from '@/platform/mediaFile';
import { sendDraft } from '../../messages/sending';
import { Thread } from '../../messages/Thread';
import { canSend, createComposer } from './composerStore';

jest.mock('../../messages/sending', () => ({ sendDraft: jest.fn() }));
jest.mock('@/platform/compressor', () => ({ compress: jest.fn() }));
jest.mock('@/platform/dialogs');
jest.mock('@/platform/files', () => ({ fileSize: async (uri: string) => (uri.includes('huge') ? 2e9 : 9) }));
jest.mock('@/platform/mediaInfo', () => ({ readMedia: async (uri: string) => ({ uri }) }));

let composer: ReturnType<typeof createComposer>;
const state = () => composer.store.getState();
const file = (name: string) => mediaFile(`file:///${name}`);

beforeEach(() => {
  jest.resetAllMocks();
  composer = createComposer(new Thread(2));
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

test('what a phone could not send is refused in words: a document at once, a video when it is compressed', async () => {
  composer.addFile(file('a.pdf'));
  composer.addFile({ ...file('huge.pdf'), bytes: 2e9 });
  expect(state().files.map(({ name }) => name)).toEqual(['a.pdf']);
  jest.mocked(compress).mockImplementation(async (_, uri) => uri.replace('long', 'short'));
  await composer.addCompressed({ ...file('long.mp4'), bytes: 2e9 });
  await composer.addCompressed({ ...file('huge.mp4'), bytes: 3e9 });
  await composer.getSharedContent({ file: file('huge.mov') });
  expect(state()).toMatchObject({ files: [{ uri: 'file:///short.mp4' }], compressing: [] });
  expect(showAlert).toHaveBeenCalledTimes(3);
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
  expect(jest.mocked(sendDraft).mock.calls).toMatchObject([[{}, { files: [{ uri: 'file:///small.jpg' }] }]]);
});

test.each([
  ['  \n ', [], []],
  ['  \n ', ['a.jpg'], ['']],
  [' ok ', [], [' ok ']],
])('blank words count as none: %j with %j', async (words, names, sent) => {
  composer.setText(words);
  names.forEach((name) => composer.addFile(file(name)));
  expect(canSend(state())).toBe(sent.length > 0);
  await composer.onSendMessage();
  expect(jest.mocked(sendDraft).mock.calls.map(([, { text }]) => text)).toEqual(sent);
});

test('what is shared in joins what was typed', async () => {
  composer.setText('Look:');
  await composer.getSharedContent({ text: '"50%" & more' });
  await composer.getSharedContent({ file: file('a.PNG') });
  expect(state()).toMatchObject({ text: 'Look: "50%" & more', files: [{ mimeType: 'image/png', width: 512 }] });
});
