import { setMaxListeners } from 'node:events';
import { InfiniteQueryObserver, QueryObserver } from '@tanstack/react-query';
import { modelBackEnd, type Row, rowsIn, type Trouble } from '../../../tests/modelBackEnd';
import { seededRandom } from '../../../tests/seededRandom';
import { wait } from '../../../tests/time';
import { call } from '../api/call';
import { loadPage, pagingOptions } from '../api/pages';
import type { CommentRecord, OpinionRecord } from '../records/opinions';
import { session } from '../session/session';
import { opinionKeys } from './keys';
import { changeComment, changeOpinion } from './optimistic';
import { optimisticRecord } from './optimisticRecords';
import type { OptimisticChange } from './optimisticUpdater';
import { clearCache, queryClient } from './queryClient';

jest.mock('../api/retry', () => ({ ...jest.requireActual('../api/retry'), pause: () => Promise.resolve() }));

// Random taps and loads against a simulated server that answers late, refuses or loses requests.
// More runs: SEEDS=5000 npx jest optimistic.model
const SEEDS = Number(process.env.SEEDS ?? 30);
/** The id of a reaction that exists only in an optimistic update. */
const TEMPORARY_ID = -1;

/** What the user wants after a tap: the opinion or comment `name` should have this reaction or bookmark. */
type Tap = { name: string; field: 'reaction' | 'bookmark'; value: unknown; isFinished?: boolean; hasFailed?: boolean };

const valueOf = (row: Row, field: Tap['field']) =>
  field === 'reaction' ? row.soutiens[0]?.sout_type : row.is_bookmarked;
const post = (path: string, body: object) => call(`api/${path}`, { method: 'POST', body });

const reaction = (name: string, type: string | undefined): OptimisticChange<Row> => ({
  dedupeKey: 'reaction',
  optimisticUpdate: (row) =>
    valueOf(row, 'reaction') === type
      ? row
      : {
          ...row,
          soutiens: type ? [{ sout_id: TEMPORARY_ID, sout_type: type }] : [],
          soutiens_count: row.soutiens_count - row.soutiens.length + (type ? 1 : 0),
        },
  needsServerIds: !type,
  send: (row) => (type ? post('react', { name, type }) : post('unreact', { name, sout_id: row.soutiens[0]!.sout_id })),
});

const bookmark = (name: string, wanted: boolean): OptimisticChange<Row> => ({
  dedupeKey: 'bookmark',
  optimisticUpdate: (row) => (row.is_bookmarked === wanted ? row : { ...row, is_bookmarked: wanted }),
  send: () => post('toggle', { name, wanted }),
});

jest.spyOn(console, 'error').mockImplementation(() => {}); // it would print each of these errors
const throwError = () => {
  throw new Error('An error of the caller');
};

const change = (row: Row, optimisticChange: OptimisticChange<Row>) =>
  row.com_id
    ? changeComment(row as unknown as CommentRecord, optimisticChange as never)
    : changeOpinion(row as unknown as OpinionRecord, optimisticChange as never);

const settle = () => new Promise((resolve) => setImmediate(resolve));
const cachedData = () => queryClient.getQueriesData({}).map(([, data]) => data);
/** Every cached copy of every record, as it is rendered. */
const copies = () => rowsIn(cachedData()).map((row) => optimisticRecord(row, row.com_id ? 'com_id' : 'sond_id'));

/** Two paged lists, the poll for new opinions, the detail of an opinion, and rows that are never reloaded. */
async function openScreens(backEnd: ReturnType<typeof modelBackEnd>) {
  const paged = (queryKey: readonly unknown[], path: string) =>
    new InfiniteQueryObserver(queryClient, {
      queryKey,
      queryFn: ({ pageParam, signal }) => loadPage(path, 'datas', pageParam as number, { signal }),
      ...pagingOptions,
      initialPageParam: 1 as unknown,
      retry: false,
    });
  const single = (queryKey: readonly unknown[], queryFn: () => Promise<unknown>) =>
    new QueryObserver(queryClient, { queryKey, queryFn, retry: false });
  const lists = [
    paged(opinionKeys.list('Home'), 'api/feed'),
    paged(opinionKeys.comments(1), 'api/opinions/paginated_comments/1'),
  ];
  const screens = [
    ...lists,
    single(['last-opinions-home'], () => call('api/pill')),
    single(opinionKeys.detail(2), async () => (await call<{ data: Row }>('api/opinions/2')).data),
  ];
  const unsubscribes = screens.map((screen) => screen.subscribe(() => {}));
  queryClient.setQueryData(['rows'], [backEnd.record('opinion 1')]);
  await backEnd.finish(settle);
  return { lists, screens, close: () => unsubscribes.forEach((unsubscribe) => unsubscribe()) };
}

async function run(seed: number, troubles: Trouble[], hasFaultyCallers: boolean) {
  session.dispatch({ type: 'RESTORE_TOKEN', payload: `token ${seed} ${troubles.join()}` });
  setMaxListeners(0, session.signal());
  clearCache();
  const below = seededRandom(seed);
  const pick = <Item>(items: Item[]) => items[below(items.length)]!;
  const backEnd = modelBackEnd();
  globalThis.fetch = backEnd.fetch;
  const { lists, screens, close } = await openScreens(backEnd);
  const taps: Tap[] = [];
  const lastTaps = () => [...new Map(taps.map((tap) => [tap.name + tap.field, tap])).values()];

  function tapSomething() {
    const row = pick(copies());
    const { name } = row;
    const field = row.com_id ? 'reaction' : pick(['reaction', 'reaction', 'bookmark'] as const);
    const type = valueOf(row, field) ? pick([undefined, undefined, 'WOW']) : 'LIKE';
    const tap: Tap = { name, field, value: field === 'reaction' ? type : !row.is_bookmarked };
    taps.push(tap);
    const onFailure = () => {
      tap.hasFailed = true;
      if (hasFaultyCallers) throwError();
    };
    const before = cachedData();
    void change(row, { ...(field === 'reaction' ? reaction(name, type) : bookmark(name, !!tap.value)), onFailure })
      .catch(() => {})
      .then(() => (tap.isFinished = true));
    const now = cachedData();
    if (!before.every((data, index) => data === now[index])) backEnd.faults.push('a tap has changed the cache');
  }

  const proceed = () => backEnd.proceed(pick, pick([undefined, undefined, undefined, pick(troubles)]));
  const events = [
    // Repeated entries are picked more often.
    ...new Array<() => void>(3).fill(tapSomething),
    ...new Array<() => void>(8).fill(proceed),
    () => void pick(screens).refetch(),
    () => void pick(lists).fetchNextPage(),
    () => pick([0, 0, 1]) && void queryClient.cancelQueries({ queryKey: opinionKeys.all }),
    () =>
      hasFaultyCallers &&
      void change(pick(copies()), { dedupeKey: 'faulty', optimisticUpdate: throwError, send: throwError }),
  ];
  for (let turn = 0; turn < 60; turn++) {
    pick(events)();
    await settle();
    if (JSON.stringify(cachedData()).includes(`"sout_id":${TEMPORARY_ID}`))
      backEnd.faults.push('the cache contains an optimistic change');
    for (const { name, field, value } of lastTaps().filter(({ isFinished }) => !isFinished)) {
      const isShown = copies().every((row) => row.name !== name || valueOf(row, field) === value);
      if (!isShown) backEnd.faults.push(`a copy of ${name} does not show the tap`);
    }
  }

  // The network works again, and a request that contains none of the records succeeds.
  await backEnd.finish(settle);
  await queryClient.prefetchQuery({ queryKey: ['other'], queryFn: () => 1 });
  await backEnd.finish(settle);
  await wait(2); // React Query notifies the screens in a timeout
  close();

  expect({ seed, faults: backEnd.faults }).toEqual({ seed, faults: [] });
  expect({ seed, rows: copies() }).toEqual({ seed, rows: copies().map(({ name }) => backEnd.record(name)) });
  const isLost = ({ name, field, value, hasFailed }: Tap) =>
    !hasFailed && valueOf(backEnd.record(name), field) !== value;
  const unfinished = taps.filter(({ isFinished }) => !isFinished);
  expect({ seed, unfinished, lost: lastTaps().filter(isLost) }).toEqual({ seed, unfinished: [], lost: [] });
}

it.each<[string, Trouble[], boolean]>([
  ['delays', [], false],
  ['refusals', ['refused'], false],
  ['lost requests and answers', ['dropped', 'lost'], false],
  ['incomplete answers', ['incomplete', 'withoutReactions'], false],
  ['all of these, and callers that throw', ['refused', 'dropped', 'lost', 'incomplete', 'withoutReactions'], true],
])(
  "every copy shows the last tap, and the server's record once all requests have ended: %s",
  async (_, troubles, hasFaultyCallers) => {
    for (let seed = 1; seed <= SEEDS; seed++) await run(seed, troubles, hasFaultyCallers);
  },
  SEEDS * 1000,
);
