import type { IncomingHttpHeaders } from 'node:http';
import type { PageEnvelope } from '@/core/records/page';
import type { StoredUser } from '../rows/people';
import type { State } from '../state';
import type { Fields } from './Fields';

/** Who looks: every record is made as its viewer sees it. */
export interface View {
  state: State;
  viewer: StoredUser;
}

type NamesIn<Path> = Path extends `${string}{${infer Name}}${infer Rest}`
  ? (Name extends `${infer Whole}*` ? Whole : Name) | NamesIn<Rest>
  : never;

export interface OpenCall<Path = string> {
  state: State;
  /** Values in the path: a name ending in `_id` matches digits only and is a number, any other a text; `{name*}` takes the rest. */
  path: { [Name in NamesIn<Path>]: Name extends `${string}_id` ? number : string };
  query: Fields;
  body: Fields;
  headers: IncomingHttpHeaders;
  /** One page of `rows`, each made by `show`. `page=` and its addresses come from the request. */
  page<Row, Shown>(rows: Row[], show: (row: Row) => Shown, size?: number): PageEnvelope<Shown>;
}

export interface Call<Path = string> extends OpenCall<Path>, View {}

type Handler<Key> = (call: Key extends `${string} open${string}` ? OpenCall<Key> : Call<Key>) => unknown;

/** How many rows a page holds, where it isn't 20. */
export const OPINIONS_A_PAGE = 6;
export const COMMENTS_A_PAGE = 10;
export const ROWS_A_PAGE = 20;

/**
 * The calls of one subject: `'GET api/opinions/{sond_id}': ({ path, state }) => …`. An object answers
 * with `success: true`, nothing at all with that alone, a list as it is. At the end of a key, ` open`: no bearer needed;
 * ` bare`: no `success`, since the app must not look for it.
 */
export function routes<const Key extends string>(calls: { [K in Key]: Handler<K> }): Routes {
  return calls as unknown as Routes; // the keys tell what each handler gets
}

export type Routes = Record<string, (call: Call) => unknown>;
