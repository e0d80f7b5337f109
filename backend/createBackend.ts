import type { AddressInfo } from 'node:net';
import fastify, { type FastifyInstance } from 'fastify';
import { LiveChannel } from './core/LiveChannel';
import { Media } from './core/Media';
import { answerError, mountRoutes } from './core/mount';
import { acceptBodies } from './core/readBody';
import { applyRules } from './core/rules';
import { serveMedia } from './core/serveMedia';
import { seed } from './seeds/seed';
import { State } from './state';

export interface Backend {
  /** `http://host:port` */
  url: string;
  livePort: number;
  /** The current state. A reset replaces it. */
  state(): State;
  close(): Promise<void>;
}

/** Starts the REST API, the external services and the live channel. Port 0 chooses a free port. */
export async function createBackend({ port = 0, livePort = 0, host = '127.0.0.1' } = {}): Promise<Backend> {
  const live = new LiveChannel();
  const media = new Media();
  const newState = (): State => {
    const fresh = new State({ live, media, reset });
    seed(fresh);
    return fresh;
  };
  const reset = () => {
    state.close();
    live.setFaults({});
    state = newState();
  };
  let state = newState();

  const server = fastify({
    forceCloseConnections: true,
    routerOptions: { maxParamLength: 1000 }, // a path with a longer parameter is an unknown call; the default is 100
    frameworkErrors: answerError,
  });
  const close = async () => {
    state.close();
    await Promise.all([server.close(), live.close()]);
    media.close();
  };
  try {
    server.setErrorHandler(answerError);
    allowBrowsers(server);
    applyRules(server, () => state.rules);
    await acceptBodies(server);
    serveMedia(server, media);
    await mountRoutes(server, () => state);
    server.setNotFoundHandler((request, reply) => {
      console.error(`Unknown call: ${request.method} ${request.url}`);
      return reply.code(404).send({ success: false, message: 'Unknown call' });
    });
    // The live channel's events contain addresses of this API, whose port is known only after `listen`.
    const restPort = () => (server.server.address() as AddressInfo).port;
    const openedLivePort = await live.listen(livePort, host, restPort);
    const url = await server.listen({ port, host });
    return { url, livePort: openedLivePort, state: () => state, close };
  } catch (error) {
    await close();
    throw error;
  }
}

/** CORS headers, since the browser build of the app comes from another port. */
function allowBrowsers(server: FastifyInstance): void {
  server.addHook('onRequest', async (request, reply) => {
    reply.headers({
      'access-control-allow-origin': '*',
      'access-control-allow-headers': 'authorization, content-type, accept',
      'access-control-allow-methods': 'GET, POST, PUT, DELETE',
      'access-control-max-age': '600',
    });
    if (request.method === 'OPTIONS') return reply.send({ success: true });
  });
}
