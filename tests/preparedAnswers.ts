export type Answer = { status?: number; body: unknown };

/** The answers to requests, for example to `GET api/story?page=1`. A request that is not listed here succeeds. */
export const answers: Record<string, Answer | ((signal: AbortSignal) => Answer | Promise<Answer>)> = {};

export const requests: { call: string; body?: unknown }[] = [];
export const countRequests = (call: string) => requests.filter((request) => request.call === call).length;

/**
 * Replaces the back end by `answers`, which start with `initial` in each test. It is for tests that advance fake timers
 * by minutes: the local back end answers in real time.
 */
export function withPreparedAnswers(initial: typeof answers = {}) {
  beforeEach(() => {
    requests.length = 0;
    for (const call of Object.keys(answers)) delete answers[call];
    Object.assign(answers, initial);
    globalThis.fetch = (async (address: string, { method, body, signal }: RequestInit) => {
      signal?.throwIfAborted();
      const call = `${method} ${address.slice(address.indexOf('/api/') + 1)}`;
      requests.push({ call, body: body && JSON.parse(String(body)) });
      const prepared = answers[call];
      const answer = typeof prepared === 'function' ? await prepared(signal!) : prepared;
      const text = typeof answer?.body === 'string' ? answer.body : JSON.stringify(answer?.body ?? { success: true });
      return { status: answer?.status ?? 200, text: async () => text };
    }) as unknown as typeof fetch;
  });
}
