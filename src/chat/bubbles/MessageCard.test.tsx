import { fireEvent, render, screen } from '@testing-library/react-native';
import { queryClient } from '@/core/cache/queryClient';
import {
  downloadFileLibrary,
  downloadSoundOrDocument,
  offerFile,
  saveToLibraryAsync,
} from '@/core/media/downloadFileLibrary';
import type { ChatMessage, ChatViewMessage } from '@/core/records/chat';
import type { StoryAuthor } from '@/core/records/stories';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { showAlert } from '@/platform/dialogs';
import { fileCache, openFile } from '@/platform/files';
import { copyText } from '@/platform/share';
import { openSound } from '@/platform/sound';
import { openScreen } from '../../../tests/openScreen';
import type { MessageFile } from './content';
import { MessageCard } from './MessageCard';

const mockPush = jest.fn();
jest.mock('@/core/navigation/useAppNavigation', () => ({ useAppNavigation: () => ({ push: mockPush }) }));
jest.mock('@/core/media/downloadFileLibrary', () => ({
  downloadSoundOrDocument: jest.fn(async () => {}),
  downloadFileLibrary: jest.fn(async () => {}),
  offerFile: jest.fn(async () => {}),
  saveToLibraryAsync: jest.fn(async () => {}),
}));
jest.mock('@/core/text/LinkPreview', () => ({ LinkPreview: () => null }));
jest.mock('@/platform/dialogs');
jest.mock('@/platform/share', () => ({ copyText: jest.fn(async () => {}) }));
jest.mock('@/platform/files', () => ({
  fileCache: { find: async () => null, getOrDownload: jest.fn() },
  openFile: jest.fn(),
}));
jest.mock('@/platform/mediaInfo', () => ({
  soundSeconds: async () => 7.5,
  videoThumbnail: async () => 'file:///still',
}));
jest.mock('@/platform/sound', () => ({ openSound: jest.fn() }));

const partner = { _id: 2 };
const actions = {
  onReply: jest.fn(),
  onDelete: jest.fn(),
  onSendAgain: jest.fn(),
  onForward: jest.fn(),
  onSelectForward: jest.fn(),
};
const file = (attach_type: MessageFile['attach_type'], attach_url: string, more?: Partial<MessageFile>) =>
  ({ attach_type, attach_url, ...more }) as MessageFile;
const picture = file('image', 'https://x/a.jpg');
const pdf = file('document', 'https://x/f3.pdf', { attach_extension: 'Menu.pdf' });
const voice = file('audio', 'https://x/a.m4a');

function card(fields: Partial<ChatViewMessage>, isSelected?: boolean) {
  const user = { _id: session.state().user.user_id };
  const message = { _id: 5, text: 'null', createdAt: '2026-01-05T09:05:00', user, status: 'no', ...fields };
  return <MessageCard message={message as ChatViewMessage} actions={actions} isSelected={isSelected} />;
}
const show = (...given: Parameters<typeof card>) => render(card(...given), { wrapper: openScreen() });
const press = async (name: string | RegExp, role = 'button') =>
  fireEvent.press(await screen.findByRole(role, { name, busy: false }));
const choose = async (item: string) => {
  await press('Options du message');
  await press(item);
};

beforeEach(() => {
  jest.clearAllMocks();
  jest.mocked(fileCache.getOrDownload).mockResolvedValue('file:///copy');
  jest.mocked(openFile).mockResolvedValue();
});
afterEach(() => queryClient.clear());

test.each<[string, Partial<ChatViewMessage>, string[], string[]]>([
  ['no words and no list of files', {}, ['09:05'], ['null']],
  ['a story', { story: { story_id: 1, caption_text: 'null', attach_type: 'video' } }, ['Statut', 'video'], []],
  ['a story and a file', { story: { story_id: 1 }, attachments: [pdf] }, ['Menu.pdf'], ['Statut']],
  ['a parent without an id', { message_parent: {} as ChatMessage, forwarded: 1 }, ['Transferé'], ['Message']],
  ['a sound and words', { text: 'Hello', attachments: [voice, pdf] }, ['0:07', 'Hello'], ['Menu.pdf']],
  ['a voice note alone', { attachments: [voice] }, ['0:07'], ['null', 'audio']],
  [
    'a voice note of another version',
    { text: '🔈 Message vocal', attachments: [voice] },
    ['0:07'],
    ['🔈 Message vocal'],
  ],
  [
    'a program that calls itself a PDF file',
    { attachments: [file('document', 'https://x/f4.apk', { attach_extension: 'facture\u202efdp.apk' })] },
    ['facturefdp.apk'],
    [],
  ],
  ['a picture, then a document', { text: 'Hello', attachments: [picture, pdf] }, ['Hello'], ['Menu.pdf']],
  [
    'a video answered',
    {
      message_parent: { chat_messages_id: 1, attachments: [file('video', '', { attach_duration: 12 })] } as ChatMessage,
    },
    ['Message', 'video 12'],
    [],
  ],
])('a message with %s', async (_name, fields, shown, hidden) => {
  await show(fields);
  for (const words of shown) await screen.findByText(words);
  for (const words of hidden) expect(screen.queryByText(words)).toBeNull();
});

test('only own messages have a sending status and can be deleted', async () => {
  await show({ status: 'pending' });
  screen.getByLabelText("En attente d'envoi");
  await screen.rerender(card({ _id: 6, status: 'yes' }));
  screen.getByLabelText('Lu');
  await choose('Supprimer');
  expect(actions.onDelete).toHaveBeenCalledWith(expect.objectContaining({ _id: 6 }));

  await screen.rerender(card({ user: partner, status: 'yes' }));
  await press('Options du message');
  expect(screen.queryByLabelText('Lu')).toBeNull();
  expect(screen.queryByText('Supprimer')).toBeNull();
});

test('a message can be forwarded once it is sent', async () => {
  await show({ status: 'pending' });
  await press('Options du message');
  expect(screen.queryByText('Transférer')).toBeNull();
  await screen.rerender(card({ _id: 6 }));
  await press('Transférer');
  expect(actions.onForward).toHaveBeenCalledWith(expect.objectContaining({ _id: 6 }));
});

test('a tap selects a row only while the user selects messages to forward', async () => {
  await show({ text: 'Hello' });
  await fireEvent.press(screen.getByText('Hello'));
  expect(actions.onSelectForward).not.toHaveBeenCalled();
  await screen.rerender(card({ text: 'Hello' }, false));
  await fireEvent.press(screen.getByText('Hello'));
  await press('Sélectionner le message', 'checkbox');
  expect(actions.onSelectForward).toHaveBeenCalledTimes(2);
});

test('the menu copies links, replies to a file by its type, and downloads each kind of file', async () => {
  await show({ text: 'https://a.example/1 ou http://b.example' });
  await choose('Copier le lien');
  expect(copyText).toHaveBeenCalledWith('https://a.example/1,http://b.example');

  await screen.rerender(card({ attachments: [picture, file('image', 'file:///b.jpg'), pdf] }));
  for (const item of ['Copier', 'Répondre', 'Télécharger image 1', 'Télécharger image 2', 'Télécharger document 3'])
    await choose(item);
  expect(copyText).toHaveBeenCalledTimes(1);
  expect(actions.onReply).toHaveBeenCalledWith(expect.objectContaining({ text: 'image' }));
  expect(jest.mocked(downloadFileLibrary).mock.calls).toEqual([['https://x/a.jpg']]);
  expect(jest.mocked(saveToLibraryAsync).mock.calls).toEqual([['file:///b.jpg']]);
  expect(jest.mocked(downloadSoundOrDocument).mock.calls).toEqual([['https://x/f3.pdf']]);
});

test('the viewer opens the tapped picture, and downloads the visible one', async () => {
  const others = ['b', 'c'].map((name) => file('image', `https://x/${name}.jpg`));
  await show({ attachments: [picture, file('video', 'https://x/v.mp4'), ...others] });
  await press('Photo 2 sur 3');
  await fireEvent(screen.getByRole('adjustable'), 'accessibilityAction', { nativeEvent: { actionName: 'increment' } });
  await press('Télécharger');
  expect(jest.mocked(downloadFileLibrary).mock.calls).toEqual([['https://x/c.jpg']]);
});

test('a document whose download failed shows an error, and opens at the next tap', async () => {
  jest.mocked(fileCache.getOrDownload).mockRejectedValueOnce(new Error()).mockRejectedValueOnce(new Error());
  await show({ attachments: [pdf] });
  await press(/Menu.pdf/);
  expect(showAlert).toHaveBeenCalledTimes(1);
  await press(/Menu.pdf/);
  expect(jest.mocked(openFile).mock.calls).toEqual([['file:///copy']]);
});

test("a local file opens from an own message, but never from the partner's", async () => {
  jest.mocked(fileCache.getOrDownload).mockRejectedValue(new Error('No copy is kept of this address.'));
  const attachments = [file('document', 'file:///private/unsent-1.txt', { attach_file_name: 'notes.txt' })];
  await show({ attachments, user: partner });
  await press(/notes.txt/);
  expect(openFile).not.toHaveBeenCalled();
  await screen.rerender(card({ attachments: [file('image', 'file:///private/a.jpg')], user: partner }));
  await press('Options du message');
  expect(screen.queryByText(/Télécharger/)).toBeNull();
  await press('Copier');
  await screen.rerender(card({ attachments }));
  await press(/notes.txt/);
  expect(openFile).toHaveBeenCalledWith('file:///private/unsent-1.txt', 'notes.txt');
  await choose('Télécharger document 1');
  expect(offerFile).toHaveBeenCalledWith('file:///private/unsent-1.txt', 'notes.txt');
});

test('a voice note gets a player at the first tap, and keeps it when its message gets a new id', async () => {
  const status = () => ({ loaded: true, failed: false, playing: false, positionMs: 0, lengthMs: 7500 });
  const sound = { status, onStatus: jest.fn(), play: jest.fn(), release: jest.fn() };
  jest.mocked(openSound).mockReturnValue(sound as never);
  await show({ attachments: [voice] });
  await screen.findByText('0:07');
  expect(openSound).not.toHaveBeenCalled();

  await press('Écouter');
  await screen.rerender(card({ _id: 6, attachments: [{ ...voice }] }, false));
  expect(sound.play).toHaveBeenCalledTimes(1);
  expect(sound.release).not.toHaveBeenCalled();

  await screen.rerender(card({ _id: 7, attachments: [file('audio', 'https://x/b.m4a')] }));
  await screen.findByText('0:07');
  expect(sound.release).toHaveBeenCalled();
  expect(openSound).toHaveBeenCalledTimes(1);
});

test("a quoted story opens with its author's other stories, or alone if they are not loaded", async () => {
  const of = (user_id: number, expiresAt = Date.now() + 60_000) =>
    ({ user_id, stories: [{ story_id: 9, expiresAt }] }) as unknown as StoryAuthor;
  const author = of(2);
  await show({ story: { story_id: 9, user_id: 2 } });
  storage.stories.set([of(3), of(2, Date.now() - 1)]); // stored at the last start
  await press(/Statut/);
  storage.stories.set([of(3), author]);
  await press(/Statut/);
  expect(mockPush.mock.calls).toEqual([
    ['StorySearch', { story_id: 9 }],
    ['StoryDetails', { story: author, storiesList: [author] }],
  ]);
});
