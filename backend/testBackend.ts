import type { TestContext } from 'node:test';
import { createBackend, type Backend } from './createBackend';

export interface Reply {
  status: number;
  /** The JSON of the answer, untyped so that tests can read any field. */
  body: Awaited<ReturnType<Response['json']>>;
}

/** Calls the API as one account. A body is sent as JSON, a `FormData` as a form. */
export interface Caller {
  id: number;
  token: string;
  request(method: string, path: string, body?: unknown): Promise<Reply>;
  get(path: string): Promise<Reply>;
  post(path: string, body?: unknown): Promise<Reply>;
  put(path: string, body?: unknown): Promise<Reply>;
  delete(path: string, body?: unknown): Promise<Reply>;
}

/** Starts a back end on free ports, and stops it after the test. */
export async function testBackend(test: TestContext): Promise<Backend & { as(username: string): Promise<Caller> }> {
  const backend = await createBackend();
  test.after(() => backend.close());
  return {
    ...backend,
    as: async (username) => {
      const { body } = await caller(backend.url, '').post('dev/as', { username });
      return { ...caller(backend.url, body.access_token), id: body.user_id };
    },
  };
}

export function caller(url: string, token: string): Caller {
  const request = async (method: string, path: string, body?: unknown): Promise<Reply> => {
    const isForm = body instanceof FormData;
    const content = isForm ? body : JSON.stringify(body ?? null);
    const response = await fetch(`${url}/${path}`, {
      method,
      headers: {
        authorization: `Bearer ${token}`,
        ...(!isForm && method !== 'GET' && { 'content-type': 'application/json' }),
      },
      body: method === 'GET' ? undefined : content,
    });
    return { status: response.status, body: await response.json() };
  };
  return {
    id: 0,
    token,
    request,
    get: (path) => request('GET', path),
    post: (path, body) => request('POST', path, body),
    put: (path, body) => request('PUT', path, body),
    delete: (path, body) => request('DELETE', path, body),
  };
}
