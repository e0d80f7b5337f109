import { setTimeout as wait } from 'node:timers/promises';
import type { OutgoingHttpHeaders } from 'node:http';
import type { FastifyInstance, FastifyRequest } from 'fastify';

/** Delays, refuses or loses the next `times` matching calls. */
export interface Rule {
  method: string;
  /** A path as in `routes/`, where `{name}` matches any segment. A query in it has to match too. */
  path: string;
  times: number;
  status: number | null;
  delay: number;
  body: unknown;
  /** Closes the connection before the call is handled. */
  drop: boolean;
  /** Handles the call, but loses its answer. */
  lose: boolean;
}

/** Applies the rules that tests have set with `dev/rule`. */
export function applyRules(server: FastifyInstance, rules: () => Rule[]): void {
  const lost = new WeakSet<FastifyRequest>();

  // Sends the headers and one of two bytes before the connection breaks. Without them a browser would repeat the request.
  server.addHook('onSend', (request, reply, payload, send) => {
    if (!lost.has(request)) return send(null, payload);
    reply.raw.writeHead(reply.statusCode, { ...(reply.getHeaders() as OutgoingHttpHeaders), 'content-length': 2 });
    reply.raw.write('{', () => request.raw.socket.destroy());
  });

  server.addHook('onRequest', async (request, reply) => {
    const rule = rules().find(
      (rule) => rule.times > 0 && rule.method === request.method && matches(rule.path, request.url),
    );
    if (!rule) return;
    rule.times--;
    if (rule.delay > 0) await wait(rule.delay, undefined, { ref: false });
    if (rule.lose) lost.add(request);
    if (rule.drop) {
      reply.hijack();
      request.raw.socket.destroy();
      return;
    }
    if (rule.status === null && rule.body === undefined) return; // only delayed
    const body = rule.body === undefined ? { success: rule.status === 200 } : rule.body;
    reply.code(rule.status ?? 200);
    if (typeof body === 'string') return reply.type('text/html; charset=utf-8').send(body);
    return reply.type('application/json; charset=utf-8').send(JSON.stringify(body));
  });
}

function matches(rulePath: string, url: string): boolean {
  const [path = '', query] = rulePath.replace(/^\//, '').split('?');
  const [requestedPath = '', requestedQuery] = url.slice(1).split('?');
  const segments = path.split('/');
  const requestedSegments = requestedPath.split('/');
  const parameters = new URLSearchParams(requestedQuery);
  return (
    segments.length === requestedSegments.length &&
    segments.every((segment, index) => segment === requestedSegments[index] || /^{\w+}$/.test(segment)) &&
    [...new URLSearchParams(query)].every(([name, value]) => parameters.get(name) === value)
  );
}
