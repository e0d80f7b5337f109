import { readdirSync } from 'node:fs';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import type { State } from '../state';
import { toJson, withHost } from './address';
import { RawAnswer, Refusal, refuse } from './answers';
import { Fields } from './Fields';
import { readBody } from './readBody';
import { ROWS_A_PAGE, type Call, type OpenCall, type Routes } from './routes';

const FOLDER = new URL('../routes/', import.meta.url);

/** Registers the calls of every file in `routes/`. */
export async function mountRoutes(server: FastifyInstance, state: () => State): Promise<void> {
  const files = readdirSync(FOLDER).filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts'));
  for (const file of files) {
    const { default: routes } = (await import(new URL(file, FOLDER).href)) as { default: Routes };
    for (const [key, handler] of Object.entries(routes)) {
      const [method, path, ...marks] = key.split(' ') as [string, string, ...string[]];
      server.route({
        method,
        url: routePattern(path),
        handler: async (request, reply) => {
          const call = await readCall(request, state(), path, marks.includes('open'));
          return send(request, reply, await handler(call), marks.includes('noSuccessFlag'));
        },
      });
    }
  }
}

/** `opinions/{sond_id}/{time}` as `/opinions/:sond_id(^\d+$)/:time`, and `{page*}` as `*`. */
function routePattern(path: string): string {
  const pattern = path
    .replace(/{\w+\*}/, '*')
    .replace(/{(\w+_id)}/g, ':$1(^\\d+$)')
    .replace(/{(\w+)}/g, ':$1');
  return `/${pattern}`;
}

async function readCall(request: FastifyRequest, state: State, template: string, isOpen: boolean): Promise<Call> {
  const path: Record<string, string | number> = {};
  for (const [name, value] of Object.entries(request.params as Record<string, string>)) {
    if (name === '*') path[/{(\w+)\*}/.exec(template)?.[1] ?? name] = value;
    else path[name] = name.endsWith('_id') ? Number(value) : value;
  }
  const body = await readBody(request);
  const query = Fields.of(request.query);
  const token = /^Bearer (.+)$/i.exec(request.headers.authorization ?? '')?.[1];
  const viewer = state.users.get(state.tokens.get(token ?? ''));
  if (!viewer && !isOpen) refuse({ message: 'Unauthenticated.' }, 401);
  const call: OpenCall = { state, path, query, body, headers: request.headers, page: pager(request, query) };
  return { ...call, viewer } as Call;
}

function pager(request: FastifyRequest, query: Fields): OpenCall['page'] {
  return (rows, show, size = ROWS_A_PAGE) => {
    const current = Math.max(1, query.int('page') ?? 1);
    const start = (current - 1) * size;
    const address = (page: number) => {
      const url = new URL(baseOf(request) + request.url);
      url.searchParams.set('page', String(page));
      return url.href;
    };
    return {
      data: rows.slice(start, start + size).map(show),
      current_page: current,
      next_page_url: start + size < rows.length ? address(current + 1) : null,
      prev_page_url: current > 1 ? address(current - 1) : null,
    };
  };
}

function baseOf(request: FastifyRequest): string {
  return `${request.protocol}://${request.host}`;
}

function send(request: FastifyRequest, reply: FastifyReply, result: unknown, noSuccessFlag: boolean): FastifyReply {
  if (result instanceof RawAnswer)
    return reply
      .code(result.status)
      .headers(result.headers)
      .send(withHost(result.body, baseOf(request)));
  const answer = typeof result === 'object' ? result : null;
  return sendJson(request, reply, noSuccessFlag || Array.isArray(answer) ? answer : { success: true, ...answer });
}

function sendJson(request: FastifyRequest, reply: FastifyReply, value: unknown): FastifyReply {
  return reply.type('application/json; charset=utf-8').send(toJson(value, baseOf(request)));
}

/** Answers every error as JSON. Errors of the server are also printed. */
export function answerError(error: unknown, request: FastifyRequest, reply: FastifyReply): FastifyReply {
  if (error instanceof Refusal) {
    return sendJson(request, reply.code(error.status), { success: false, ...error.fields });
  }
  const { statusCode = 500, message = String(error) } = error as { statusCode?: number; message?: string };
  if (statusCode >= 500) console.error(`${request.method} ${request.url}`, error);
  return sendJson(request, reply.code(statusCode), { success: false, message });
}
