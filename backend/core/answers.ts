/** The answer of a call that doesn't answer with JSON. */
export class RawAnswer {
  constructor(
    readonly body: string,
    readonly status: number,
    readonly headers: Record<string, string>,
  ) {}
}

/** Thrown to end a call. The answer contains `success: false` and these fields. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly fields: object,
  ) {
    super(`refused with ${status}`);
  }
}

/** Ends the call with a refusal, by default with status 200. */
export function refuse(fields: object = {}, status = 200): never {
  throw new Refusal(status, fields);
}

export function notFound(message = 'Not found'): never {
  throw new Refusal(404, { message });
}

export function textAnswer(body: string, status = 200, type = 'text/plain'): RawAnswer {
  return new RawAnswer(body, status, { 'content-type': `${type}; charset=utf-8` });
}

export function redirect(address: string): RawAnswer {
  return new RawAnswer('', 302, { location: address });
}
