import { spawn } from 'node:child_process';
import { once } from 'node:events';

/**
 * Starts a local back end in its own process, since Jest can't load the server. The server chooses free ports itself: a
 * port that was free before the start may be taken by then.
 */
export async function startBackEnd() {
  const child = spawn('node', ['--import', 'tsx', 'backend/server.ts'], {
    env: { ...process.env, HOST: '127.0.0.1', PORT: '0', WS_PORT: '0' },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const exit = once(child, 'exit');
  const [output] = await Promise.race([once(child.stdout, 'data'), exit]);
  // "Back end on http://127.0.0.1:41234, live channel on port 41235"
  const [, api, livePort] = /on (\S+), .* (\d+)/.exec(String(output)) ?? [];
  if (!api || !livePort) throw new Error('The back end has not started.');
  return {
    api,
    livePort,
    async stop() {
      child.kill();
      await exit;
    },
  };
}
