import { spawn } from 'node:child_process';
import { type AddressInfo, createServer } from 'node:net';
import { call } from '@/core/api/call';
import { clearCache } from '@/core/cache/queryClient';
import { refreshUser } from '@/core/session/refreshUser';
import { session } from '@/core/session/session';
import { clearStorage, storage } from '@/core/storage/storage';

async function freePort() {
  const socket = createServer().listen(0, '127.0.0.1');
  await new Promise((resolve) => socket.once('listening', resolve));
  const { port } = socket.address() as AddressInfo;
  await new Promise((resolve) => socket.close(resolve));
  return String(port);
}

/** Sets a switch of the back end: `dev('rule', { method: 'POST', path: 'api/shares', lose: true })`. */
export const dev = <Answer>(name: string, body: object = {}) =>
  call<Answer>(`dev/${name}`, { method: 'POST', body, open: true, bare: true });

export async function signInAs(username: string) {
  const { access_token } = await dev<{ access_token: string }>('as', { username });
  session.dispatch({ type: 'RESTORE_TOKEN', payload: access_token });
  await refreshUser();
}

/** The tests of a file talk to a back end of their own; each begins with its seeds, as awa. */
export function withLocalBackEnd() {
  let address: string;
  let stop: () => void;

  beforeAll(async () => {
    const env = { ...process.env, HOST: '127.0.0.1', PORT: await freePort(), WS_PORT: await freePort() };
    const child = spawn('node', ['--import', 'tsx', 'backend/server.ts'], { env, stdio: 'ignore' });
    stop = () => child.kill();
    address = `http://127.0.0.1:${env.PORT}`;
    while (!(await fetch(address).catch(() => null))) await new Promise((resolve) => setTimeout(resolve, 100));
  }, 60_000);

  beforeEach(async () => {
    session.dispatch({ type: 'SIGN_OUT' });
    clearCache();
    clearStorage();
    storage.fallbackBaseApi.set(address);
    await dev('reset');
    await signInAs('awa');
  }, 30_000);

  afterAll(() => {
    session.dispatch({ type: 'SIGN_OUT' });
    stop();
  });
}
