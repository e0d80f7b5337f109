/**
 * - offline: no answer. Its text is "Network request failed", of an upload "Network Error".
 * - timeout: no answer in time.
 * - aborted: called off, or the session has ended. Nobody waits for it: say nothing.
 * - status: an answer of another status than 200.
 * - refused: status 200, but `success` is false.
 * - unreadable: the answer is no JSON, such as the page of a server between.
 * - incomplete: status 200, but the answer lacks what it must hold.
 */
export type FailureKind = 'offline' | 'timeout' | 'aborted' | 'status' | 'refused' | 'unreadable' | 'incomplete';

type Details = Pick<ApiFailure, 'status' | 'answer' | 'rawStatus' | 'waitedMs'>;

/** How a call can fail. */
export class ApiFailure extends Error {
  override name = 'ApiFailure';
  /** Only of an answer that could be read. */
  readonly status?: number;
  readonly answer?: unknown;
  /** Of any answer, the back end's or not. */
  readonly rawStatus?: number;
  /** Only of a timeout. */
  readonly waitedMs?: number;

  constructor(
    readonly kind: FailureKind,
    message: string,
    { status, answer, rawStatus = status, waitedMs }: Details = {},
  ) {
    super(message);
    this.status = status;
    this.answer = answer;
    this.rawStatus = rawStatus;
    this.waitedMs = waitedMs;
  }
}

/** The back end didn't answer, or something between answered in its place. */
export const isUnanswered = (failure: unknown): boolean =>
  failure instanceof ApiFailure && ['offline', 'timeout', 'unreadable'].includes(failure.kind);

/** The back end has looked at what was asked, and says no or knows no such thing. A 401, a 429 or a 500 says neither. */
export const isRefused = (failure: unknown): boolean =>
  failure instanceof ApiFailure && (failure.kind === 'refused' || failure.status === 404);

/** A 4xx comes in place of what was asked for. A fault of the server may come after it. */
export const isTurnedDown = (failure: unknown): boolean =>
  failure instanceof ApiFailure && failure.kind === 'status' && failure.status! < 500;
