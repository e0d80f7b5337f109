import { setTimeout as wait } from 'node:timers/promises';
import type { OutgoingHttpHeaders } from 'node:http';
import type { FastifyInstance, FastifyRequest } from 'fastify';

/** What becomes of the next `times` calls that match. */
export interface Rule {
  method: string;
  /** As in `routes/`: `{name}` stands for any segment. A query in it must be there too. */
  path: string;
  times: number;
  status: number | null;
  delay: number;
  body: unknown;
  /** Cut before it is handled. */
  drop: boolean;
  /** Handled, then its answer is cut. */
  lose: boolean;
}

/** Delays, refuses, drops or loses calls as tests have asked for. */
export function applyRules(server: FastifyInstance, rules: () => Rule[]): void {
  const lost = new WeakSet<FastifyRequest>();

  // The head of the answer still leaves: a browser that hears nothing at all sends the request again by itself.
  server.addHook('onSend', (request, reply, payload, send) => {
    if (!lost.has(request)) return send(null, payload);
    reply.raw.writeHead(reply.statusCode, { ...(reply.getHeaders() as OutgoingHttpHeaders), 'content-length': 2 });
    reply.raw.write('{', () => request.raw.socket.destroy());
  });

  server.addHook('onRequest', async (request, reply) => {
    const rule = rules().find(
      (one) => one.times > 0 && one.method === request.method && matches(one.path, request.url),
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
    if (rule.status === null && rule.body === undefined) return; // late, but answered
    const body = rule.body === undefined ? { success: rule.status === 200 } : rule.body;
    reply.code(rule.status ?? 200);
    if (typeof body === 'string') return reply.type('text/html; charset=utf-8').send(body);
    return reply.type('application/json; charset=utf-8').send(JSON.stringify(body));
  });
}

function matches(wanted: string, asked: string): boolean {
  const [path = '', query] = wanted.replace(/^\//, '').split('?');
  const [askedPath = '', askedQuery] = asked.slice(1).split('?');
  const segments = path.split('/');
  const given = askedPath.split('/');
  const parameters = new URLSearchParams(askedQuery);
  return (
    segments.length === given.length &&
    segments.every((segment, at) => segment === given[at] || /^{\w+}$/.test(segment)) &&
    [...new URLSearchParams(query)].every(([name, value]) => parameters.get(name) === value)
  );
}
