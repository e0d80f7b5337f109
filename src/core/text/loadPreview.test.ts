import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { settings } from '@/platform/settings';
import { session } from '../session/session';
import { loadPreview } from './loadPreview';
import { parsePageMeta } from './parsePageMeta';
import { firstAddress, previewAddress } from './previewAddress';

jest.mock('expo/fetch', () => ({ fetch: (address: string, request: RequestInit) => fetch(address, request) }));
jest.mock('@/platform/mediaInfo', () => ({ pictureSize: async () => ({ width: 30, height: 20 }) }));

it.each([
  ...['localhost', 'LOCALHOST.', 'a.localhost', 'ⓛocalhost', 'a.%6cocal', 'router', 'nas.local', 'a.home.arpa'],
  ...['127.0.0.1', '127.1', '0', '2130706433', '0x7f.0x1', '0177.0.0.1', '127。0。0。1', '１０.0.0.1', '192.168.1.1.'],
  ...[
    '169.254.169.254',
    '[::1]',
    '[::ffff:10.0.0.1]',
    'a.ci@10.0.0.1',
    '10.0.0.1\\@a.ci',
    '10.0.0.1#.a.ci',
    'a:b@a.ci',
  ],
])('never sends a request to the host %s', (host) => expect(previewAddress(`http://${host}/`)).toBeNull());

it.each([
  ['Vu (https://A.ci/x?y=1#z), et http://b.ci', 'https://a.ci/x?y=1#z'],
  ['sur www.a.ci.', 'https://www.a.ci/'],
  ["(https://a.ci/wiki/Côte_d'Ivoire_(pays)).", "https://a.ci/wiki/C%C3%B4te_d'Ivoire_(pays)"],
  ['http seul, ftp://a.ci', null],
])('finds in %j the address %s', (text, address) => expect(firstAddress(text)).toBe(address));

it('reads the title and the meta tags of a page, however they are written', () =>
  expect(
    parsePageMeta(`<TITLE lang=fr>\n L&#x27;&eacute;t&#233; &amp;lt; &constructor; &#9999999;</TITLE>
      <meta content='Un "a" > b' NAME=description><meta property="og:title" content="">`),
  ).toMatchObject({ title: "L'été &lt; &constructor; &#9999999;", description: 'Un "a" > b', picture: '' }));

describe('a page', () => {
  const html = { 'content-type': 'text/html' };
  const withPicture = (picture: string) => `<title>Marché</title><meta property="og:image" content="${picture}">`;
  let requested: string[];
  let closed: Promise<unknown>;

  function writeEndlessly(response: ServerResponse) {
    if (!response.destroyed) response.write(' '.repeat(50_000), () => writeEndlessly(response));
  }

  const pages: Record<string, (response: ServerResponse) => void> = {
    '/a/page': (response) => response.writeHead(200, html).end(withPicture('b.jpg')),
    '/a/b.jpg': (response) => response.writeHead(301, { location: '/c.jpg' }).end(),
    '/c.jpg': (response) => response.writeHead(405).end(), // refuses HEAD, but may still answer a GET
    '/moved': (response) => response.writeHead(301, { location: '/a/page' }).end(),
    '/circle': (response) => response.writeHead(302, { location: '/circle' }).end(),
    '/inwards': (response) =>
      response.writeHead(302, { location: addressOf('/a/page').replace('127.0.0.1', 'localhost') }).end(),
    '/private-picture': (response) => response.writeHead(200, html).end(withPicture('file:///a.jpg')),
    '/picture-inwards': (response) => response.writeHead(200, html).end(withPicture('inwards')),
    '/latin': (response) =>
      response.writeHead(200, { 'content-type': 'text/html; charset=ISO-8859-1' }).end(withPicture(''), 'latin1'),
    '/unknown-encoding': (response) =>
      response.writeHead(200, { 'content-type': 'text/html; charset=none' }).end(withPicture('')),
    '/missing': (response) => response.writeHead(404, html).end(withPicture('')),
    '/untitled': (response) => response.writeHead(200, html).end('<p>'),
    '/endless': (response) => response.writeHead(200, html).write(withPicture(''), () => writeEndlessly(response)),
    '/film': (response) => writeEndlessly(response.writeHead(200, { 'content-type': 'video/mp4' })),
    '/slow-picture': (response) => response.writeHead(200, html).end(withPicture('slow.jpg')),
    '/slow.jpg': () => jest.advanceTimersByTime(2_000),
    '/silent': () => jest.advanceTimersByTime(10_000),
  };
  const server = createServer(({ url = '' }, response) => {
    requested.push(url);
    closed = new Promise((resolve) => response.on('close', resolve));
    pages[url]?.(response);
  });
  const addressOf = (path: string) => `http://127.0.0.1:${(server.address() as AddressInfo).port}${path}`;

  beforeAll(async () => {
    await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
    settings.WEB_URL = addressOf(''); // only the app's own site may have a private address
    session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' }); // signed out, the app loads nothing
  });
  beforeEach(() => void (requested = []));
  afterEach(() => jest.useRealTimers());
  afterAll(() => void server.close().closeAllConnections());

  it('follows redirects, and resolves the picture against the final address', async () =>
    expect(await loadPreview(addressOf('/moved'))).toEqual({
      title: 'Marché',
      description: '',
      picture: { uri: addressOf('/c.jpg'), width: 30, height: 20 },
    }));

  it.each(['/private-picture', '/picture-inwards', '/latin', '/unknown-encoding', '/endless'])(
    '%s has no picture',
    async (path) => {
      expect(await loadPreview(addressOf(path))).toMatchObject({ title: 'Marché', picture: null });
      await closed;
    },
  );

  it.each(['/inwards', '/circle', '/missing', '/untitled', '/film'])('%s has no preview', async (path) => {
    expect(await loadPreview(addressOf(path))).toBeNull();
    expect(requested).not.toContain('/a/page');
    await closed;
  });

  describe('on a slow server', () => {
    beforeEach(() => {
      jest.useFakeTimers({ advanceTimers: true, doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });
    });

    it('the request times out if the page never answers', () =>
      expect(loadPreview(addressOf('/silent'))).rejects.toMatchObject({ kind: 'timeout' }));

    it('a picture that does not answer in time is still shown', async () =>
      expect(await loadPreview(addressOf('/slow-picture'))).toMatchObject({
        picture: { uri: addressOf('/slow.jpg') },
      }));
  });
});
