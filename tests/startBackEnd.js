const { spawn } = require('node:child_process');
const { once } = require('node:events');

/**
 * Starts a local back end in its own process, since Jest can't load the server. The server chooses free ports itself: a
 * port that was free before the start may be taken by then.
 */
exports.startBackEnd = async function () {
  const child = spawn('node', ['--import', 'tsx', 'backend/server.ts'], {
    env: { ...process.env, HOST: '127.0.0.1', PORT: '0', WS_PORT: '0' },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const exit = once(child, 'exit');
  const [line] = await Promise.race([once(child.stdout, 'data'), exit]);
  const addresses = /on (\S+), .* (\d+)/.exec(line);
  if (!addresses) throw new Error('The back end has not started.');
  return {
    api: String(addresses[1]),
    channel: String(addresses[2]),
    async stop() {
      child.kill();
      await exit;
    },
  };
};
