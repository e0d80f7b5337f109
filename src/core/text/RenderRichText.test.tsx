import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { showAlert } from '@/platform/dialogs';
import { openInApp } from '@/platform/links';
import { copyText } from '@/platform/share';
import { openScreen } from '../../../tests/openScreen';
import { session } from '../session/session';
import { storage } from '../storage/storage';
import { announce } from '../ui/announce';
import { RenderRichText } from './RenderRichText';

jest.mock('@/platform/dialogs', () => ({ showAlert: jest.fn() }));
jest.mock('@/platform/links', () => ({ openInApp: jest.fn() }));
jest.mock('@/platform/share', () => ({ copyText: jest.fn(async () => {}) }));
jest.mock('../ui/announce', () => ({ announce: jest.fn() }));
jest.mock('./LinkPreview', () => ({ SteadyLinkPreview: () => null }));

const newScreen = () => ({
  navigate: jest.fn(),
  replace: jest.fn(),
  isFocused: () => true,
  getState: () => ({ type: 'stack', routeNames: ['Profil'], index: 1 }),
});
let navigation = newScreen();
const caption = (text: string) => <RenderRichText text={text} />;
const draw = (text: string) => render(caption(text), { wrapper: openScreen(navigation) });
const press = (text: string | RegExp) => fireEvent.press(screen.getByText(text));
const choose = (code: string) => {
  const label = screen.getByLabelText(new RegExp(`^${code}, `));
  return fireEvent.press(label, { target: { id: label.props.nativeID } });
};

let requests: { address: string; request: RequestInit; answer: (response: Response) => void }[];
const answer = (body: object, status = 200) =>
  act(async () =>
    requests.at(-1)?.answer({ ok: status === 200, status, text: async () => JSON.stringify(body) } as Response),
  );
const translated = (translatedText: string) => answer({ data: { translations: [{ translatedText }] } });

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  navigation = newScreen();
  requests = [];
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  storage.serviceKey.set('a&b');
  globalThis.fetch = (address, request = {}) =>
    new Promise((resolve) => requests.push({ address: String(address), request, answer: resolve }));
});

it('opens people, agoras, hashtags and links, but ignores a mention whose id is not a number', async () => {
  jest.mocked(openInApp).mockRejectedValue(new Error('No browser'));
  await draw('@[Awa](42) @[Agora|Foot](7) @[Faux](../1) https://a.ci\n#but');
  for (const text of ['@Awa', '@Foot', '@Faux', '#but', /a\.ci/]) await press(text);

  expect(navigation.replace.mock.calls).toEqual([['Profil', { user_id: '42' }]]); // profiles don't pile up
  expect(navigation.navigate.mock.calls).toEqual([
    ['DetailAgora', { ago_id: '7' }],
    ['Search', { text: '#but', source: 'Hashtag', screen: 'OpinionSearch' }],
  ]);
  expect(openInApp).toHaveBeenCalledWith('https://a.ci');
  expect(showAlert).toHaveBeenCalledWith('Erreur', 'No browser');
});

it('removes direction marks, so that a link opens the address that the user reads', async () => {
  await draw('\u202ehttps://a.ci/moc.knab');
  expect(screen.getByRole('link').props.children).toBe('\u2066https://a.ci/moc.knab\u2069');
});

it('parses only the beginning of a long text until it is expanded', async () => {
  await draw('@[Awa](42)\n'.repeat(1000));
  expect(screen.getAllByText('@Awa').length).toBeLessThan(50);
  await press('Lire plus');
  expect(screen.getAllByText('@Awa')).toHaveLength(1000);
});

it('shows double angle brackets as quotes, and copies mentions as names', async () => {
  await draw('<<oui>> @[Awa](42)');
  await fireEvent(screen.getByText('«oui» @Awa'), 'longPress');
  expect(copyText).toHaveBeenCalledWith('<<oui>> @Awa');
  expect(showAlert).toHaveBeenCalledWith('', 'Text copié');
});

it.each([
  [339, undefined, undefined],
  [340, 'Lire moins', undefined], // only longer texts start collapsed
  [341, 'Lire plus', 7],
])('with %i characters has the button %s', async (length, button, lines) => {
  await draw(`@[Awa](42)${'x'.repeat(length - 4)}`);
  expect(screen.queryByText(/^Lire/)?.props.children).toBe(button);
  expect(screen.getByText(/xxx/).props.numberOfLines).toBe(lines);
});

it('translates into one language at a time, without accents, entities or markup, and shows an error if that fails', async () => {
  await draw("L'été à @[Awa](42)");
  await choose('CN');
  await choose('DE');
  expect(requests).toHaveLength(1);
  expect(requests[0]?.address).toMatch(/\/language\/translate\/v2\?key=a%26b$/);
  expect(requests[0]?.request.body).toBe(JSON.stringify({ q: "L'ete a @[Awa](42)", target: 'zh' }));
  await translated('It&#39;s &quot;hot&quot; @[Awa](42), @ [Агора | Foot] (7), @[本]（2）');
  expect(screen.getByText('It\'s "hot" @Awa, @Foot, @本')).toBeTruthy();
  expect(announce).toHaveBeenCalledWith('It\'s "hot" @Awa, @Foot, @本');

  await choose('DE');
  await answer({ data: {} });
  expect(screen.queryByText(/hot/)).toBeNull();
  expect(screen.getByText('Réessayez')).toBeTruthy();
  await choose('DE');
  expect(screen.queryByText('Réessayez')).toBeNull();
});

it('re-mounts in its list as the user left it, but is collapsed on another screen or with another text', async () => {
  const long = 'x'.repeat(400);
  const shown = () => screen.queryAllByText(/^(Lire|Hello|Hallo)/).map((text) => text.props.children);
  await draw(long);
  await press('Lire plus');
  await choose('EN');
  await translated('Hello');
  await choose('DE'); // the translation ends when the row already shows another text
  await screen.rerender(caption(`${long}!`));
  await translated('Hallo');
  expect(shown()).toEqual(['Lire plus']);

  await screen.rerender(caption(long));
  expect(shown()).toEqual(['Lire moins', 'Hello']);
  expect(screen.queryByLabelText('Traduction en cours')).toBeNull();

  navigation = newScreen();
  await draw(long);
  expect(shown()).toEqual(['Lire plus']);
});
