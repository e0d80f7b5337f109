/*
 * Starts the back end on the ports and host from the environment, explains a taken port, and
 * closes it on a signal to stop.
 */
import { createBackend, type Backend } from './createBackend';

const port = Number(process.env.PORT ?? 8113);
const livePort = Number(process.env.WS_PORT ?? 6001);
const host = process.env.HOST ?? '127.0.0.1';

let backend: Backend;
try {
  backend = await createBackend({ port, livePort, host });
} catch (error) {
  const { code, message, port: taken } = error as NodeJS.ErrnoException & { port?: number };
  if (code !== 'EADDRINUSE') throw error;
  const setting = taken === livePort ? 'WS_PORT' : 'PORT';
  console.error(taken ? `Port ${taken} is taken: end what uses it, or set ${setting} to another one.` : message);
  process.exit(1);
}
console.log(`Back end on ${backend.url}, live channel on port ${backend.livePort}`);

// With `once`, a second signal of the same kind ends the process at once if closing hangs.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
  process.once(signal, () => void backend.close().finally(() => process.exit(0)));
}
