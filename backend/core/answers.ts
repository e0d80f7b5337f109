/** An answer that is no JSON. */
export class Answer {
  constructor(
    readonly body: string,
    readonly status: number,
    readonly headers: Record<string, string>,
  ) {}
}

/** Thrown to end a call with this answer. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly fields: object,
  ) {
    super(`refused with ${status}`);
  }
}

/** Ends the call with `success: false`, by default with status 200. */
export function refuse(fields: object = {}, status = 200): never {
  throw new Refusal(status, fields);
}

export function notFound(message = 'Not found'): never {
  throw new Refusal(404, { message });
}

export function text(body: string, status = 200, type = 'text/plain'): Answer {
  return new Answer(body, status, { 'content-type': `${type}; charset=utf-8` });
}

export function redirect(address: string): Answer {
  return new Answer('', 302, { location: address });
}
