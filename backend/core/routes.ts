import type { IncomingHttpHeaders } from 'node:http';
import type { PageEnvelope } from '@/core/records/page';
import type { StoredUser } from '../rows/people';
import type { State } from '../state';
import type { Fields } from './Fields';

/** The state and the user who reads it. Records differ between viewers. */
export interface View {
  state: State;
  viewer: StoredUser;
}

/** The parameters of a path: for `api/{user_id}/{file*}` the type is `'user_id' | 'file'`. */
type NamesIn<Path> = Path extends `${string}{${infer Name}}${infer Rest}`
  ? (Name extends `${infer Whole}*` ? Whole : Name) | NamesIn<Rest>
  : never;

export interface OpenCall<Path = string> {
  state: State;
  /**
   * The parameters of the path. A name that ends in `_id` matches only digits and is a number. `{name*}` matches the
   * rest of the path.
   */
  path: { [Name in NamesIn<Path>]: Name extends `${string}_id` ? number : string };
  query: Fields;
  body: Fields;
  headers: IncomingHttpHeaders;
  /** One page of `rows`, each converted by `show`. The page number and the addresses come from the request. */
  page<Row, Shown>(rows: Row[], show: (row: Row) => Shown, size?: number): PageEnvelope<Shown>;
}

export interface Call<Path = string> extends OpenCall<Path>, View {}

type Handler<Key> = (call: Key extends `${string} open${string}` ? OpenCall<Key> : Call<Key>) => unknown;

export const OPINIONS_A_PAGE = 6;
export const COMMENTS_A_PAGE = 10;
/** The page size of all other lists. */
export const ROWS_A_PAGE = 20;

/**
 * Defines calls: `'GET api/opinions/{sond_id}': ({ path, state }) => …`. A returned object is answered with `success:
 * true`, a list as it is, and no result as `success: true` alone. A key that ends in ` open` needs no token. One that
 * ends in ` noSuccessFlag` answers without `success`.
 */
export function routes<const Key extends string>(calls: { [K in Key]: Handler<K> }): Routes {
  return calls as unknown as Routes; // the keys determine the types of the handlers
}

export type Routes = Record<string, (call: Call) => unknown>;
