import { setMaxListeners } from 'node:events';
import { InfiniteQueryObserver, QueryObserver } from '@tanstack/react-query';
import { modelBackEnd, type Row, rowsIn, type Trouble } from '../../../tests/modelBackEnd';
import { call } from '../api/call';
import { pagingOptions, loadPage } from '../api/pages';
import type { CommentRecord, OpinionRecord } from '../records/opinions';
import { session } from '../session/session';
import { opinionKeys } from './keys';
import { changeComment, changeOpinion } from './optimistic';
import { clearCache, queryClient } from './queryClient';
import type { OptimisticChange } from './optimisticUpdater';
import { optimisticRecord } from './optimisticRecords';

jest.mock('../api/retry', () => ({ ...jest.requireActual('../api/retry'), pause: () => Promise.resolve() }));

// Random taps and loads against a back end that takes its time. More runs: SEEDS=5000 npx jest optimistic.model
const SEEDS = Number(process.env.SEEDS ?? 30);
const MADE_UP = -1;

type Wish = { name: string; what: 'reaction' | 'favourite'; value: unknown; isOver?: boolean; hasFailed?: boolean };

const stateOf = (row: Row, what: Wish['what']) =>
  what === 'reaction' ? row.soutiens[0]?.sout_type : row.is_bookmarked;
const post = (path: string, body: object) => call(`api/${path}`, { method: 'POST', body });

const reaction = (name: string, type: string | undefined): OptimisticChange<Row> => ({
  dedupeKey: 'reaction',
  optimisticUpdate: (row) =>
    stateOf(row, 'reaction') === type
      ? row
      : {
          ...row,
          soutiens: type ? [{ sout_id: MADE_UP, sout_type: type }] : [],
          soutiens_count: row.soutiens_count - row.soutiens.length + (type ? 1 : 0),
        },
  needsServerIds: !type,
  send: (row) => (type ? post('react', { name, type }) : post('unreact', { name, sout_id: row.soutiens[0]!.sout_id })),
});

const favourite = (name: string, wanted: boolean): OptimisticChange<Row> => ({
  dedupeKey: 'favourite',
  optimisticUpdate: (row) => (row.is_bookmarked === wanted ? row : { ...row, is_bookmarked: wanted }),
  send: () => post('toggle', { name, wanted }),
});

const fault = () => {
  throw new Error('A fault of the caller');
};

const change = (row: Row, how: OptimisticChange<Row>) =>
  row.com_id
    ? changeComment(row as unknown as CommentRecord, how as never)
    : changeOpinion(row as unknown as OpinionRecord, how as never);

function randomOf(seed: number) {
  let state = seed * 7919;
  return <Item>(items: Item[]): Item => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return items[Math.floor((state / 2 ** 32) * items.length)]!;
  };
}

const settle = () => new Promise((resolve) => setImmediate(resolve));
const kept = () => queryClient.getQueriesData({}).map(([, data]) => data);
/** Every copy as it is drawn. */
const copies = () => rowsIn(kept()).map((row) => optimisticRecord(row, row.com_id ? 'com_id' : 'sond_id'));

/** Two lists of pages, the pill, one opinion's screen, and rows that nobody loads again. */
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
  const leave = screens.map((screen) => screen.subscribe(() => {}));
  queryClient.setQueryData(['rows'], [backEnd.record('opinion 1')]);
  await backEnd.finish(settle);
  return { lists, screens, close: () => leave.forEach((off) => off()) };
}

async function run(seed: number, troubles: Trouble[], hasFaultyCallers: boolean) {
  session.dispatch({ type: 'RESTORE_TOKEN', payload: `token ${seed} ${troubles.join()}` });
  setMaxListeners(0, session.signal());
  clearCache();
  const pick = randomOf(seed);
  const backEnd = modelBackEnd();
  globalThis.fetch = backEnd.fetch;
  const { lists, screens, close } = await openScreens(backEnd);
  const wishes: Wish[] = [];
  const lastWishes = () => [...new Map(wishes.map((wish) => [wish.name + wish.what, wish])).values()];

  function tap() {
    const row = pick(copies());
    const { name } = row;
    const what = row.com_id ? 'reaction' : pick(['reaction', 'reaction', 'favourite'] as const);
    const type = stateOf(row, what) ? pick([undefined, undefined, 'WOW']) : 'LIKE';
    const wish: Wish = { name, what, value: what === 'reaction' ? type : !row.is_bookmarked };
    wishes.push(wish);
    const onFailure = () => {
      wish.hasFailed = true;
      if (hasFaultyCallers) fault();
    };
    const before = kept();
    void change(row, { ...(what === 'reaction' ? reaction(name, type) : favourite(name, !!wish.value)), onFailure })
      .catch(() => {})
      .then(() => (wish.isOver = true));
    const now = kept();
    if (!before.every((data, index) => data === now[index])) backEnd.faults.push('a tap writes into a list');
  }

  const proceed = () => backEnd.proceed(pick, pick([undefined, undefined, undefined, pick(troubles)]));
  const events = [
    ...[tap, tap, tap, proceed, proceed, proceed, proceed, proceed, proceed, proceed, proceed],
    () => void pick(screens).refetch(),
    () => void pick(lists).fetchNextPage(),
    () => pick([0, 0, 1]) && void queryClient.cancelQueries({ queryKey: opinionKeys.all }),
    () =>
      hasFaultyCallers && void change(pick(copies()), { dedupeKey: 'faulty', optimisticUpdate: fault, send: fault }),
  ];
  for (let turn = 0; turn < 60; turn++) {
    pick(events)();
    await settle();
    if (JSON.stringify(kept()).includes(`"sout_id":${MADE_UP}`)) backEnd.faults.push('a snapshot holds a guess');
    for (const { name, what, value } of lastWishes().filter(({ isOver }) => !isOver)) {
      const isShown = copies().every((row) => row.name !== name || stateOf(row, what) === value);
      if (!isShown) backEnd.faults.push(`a copy of ${name} does not show the tap`);
    }
  }

  // The network is good again, and something that holds none of the records is loaded.
  await backEnd.finish(settle);
  await queryClient.prefetchQuery({ queryKey: ['other'], queryFn: () => 1 });
  await backEnd.finish(settle);
  await new Promise((resolve) => setTimeout(resolve, 2)); // the screens have heard of it
  close();

  expect({ seed, faults: backEnd.faults }).toEqual({ seed, faults: [] });
  expect({ seed, rows: copies() }).toEqual({ seed, rows: copies().map(({ name }) => backEnd.record(name)) });
  const isUnmet = ({ name, what, value, hasFailed }: Wish) =>
    !hasFailed && stateOf(backEnd.record(name), what) !== value;
  expect({ seed, open: wishes.filter(({ isOver }) => !isOver), unmet: lastWishes().filter(isUnmet) }) //
    .toEqual({ seed, open: [], unmet: [] });
}

it.each<[string, Trouble[], boolean]>([
  ['delays', [], false],
  ['refusals', ['refused'], false],
  ['lost requests and answers', ['dropped', 'lost'], false],
  ['thinner answers', ['thin', 'bare'], false],
  ['all of it, and callers that throw', ['refused', 'dropped', 'lost', 'thin', 'bare'], true],
])(
  'every copy shows the last tap, and at rest what the back end has: %s',
  async (_, troubles, hasFaultyCallers) => {
    for (let seed = 1; seed <= SEEDS; seed++) await run(seed, troubles, hasFaultyCallers);
  },
  SEEDS * 1000,
);
