import { InfiniteQueryObserver, notifyManager } from '@tanstack/react-query';
import { ApiFailure } from '../api/ApiFailure';
import { pagingOptions } from '../api/pages';
import type { CommentRecord, FeedSnapshot, OpinionRecord, Reaction, ReactionType } from '../records/opinions';
import type { PageResult } from '../records/page';
import { session } from '../session/session';
import { clearStorage, storage } from '../storage/storage';
import { opinionKeys, profileKeys } from './keys';
import { changeComment, changeOpinion } from './optimistic';
import { patchOpinion } from './patchers';
import { updateCommentListFrom } from '../unused/patchers';
import { clearCache, queryClient } from './queryClient';
import { optimisticRecord } from './optimisticRecords';
import { createOptimisticUpdater } from './optimisticUpdater';

jest.mock('../api/retry');

notifyManager.setScheduler((notify) => notify());

const opinionOf = (sond_id: number, fields: Partial<OpinionRecord> = {}) =>
  ({
    sond_id,
    soutiens: [],
    soutiens_count: 5,
    is_bookmarked: 0,
    last_comment: null,
    ...fields,
  }) as unknown as OpinionRecord;
const reactionOf = (sout_id: number, sout_type: ReactionType) => ({ sout_id, sout_type }) as Reaction;
/** As the back end has it once the viewer has reacted. */
const reacted = (sond_id: number, sout_id: number, type: ReactionType = 'LIKE') =>
  opinionOf(sond_id, { soutiens: [reactionOf(sout_id, type)], soutiens_count: 6 });

const page = <Row>(data: Row[], nextPage: number | null = null): PageResult<Row> => ({
  data,
  nextPage,
  prevPage: null,
});
const listOf = (...pages: PageResult<unknown>[]) => ({ pages, pageParams: pages.map((_, index) => index + 1) });
const home = opinionKeys.list('Home');
/** Type of the reaction and count of all, of each opinion of a feed as it is drawn. */
const shown = (key: readonly unknown[] = home) =>
  queryClient
    .getQueryData<{ pages: PageResult<OpinionRecord>[] }>(key)!
    .pages.flatMap(({ data }) => data)
    .map((row) => optimisticRecord(row, 'sond_id'))
    .map(({ soutiens, soutiens_count }) => `${soutiens[0]?.sout_type ?? '-'} ${soutiens_count}`);

/** Requests that wait for the test to answer them. */
function backEnd() {
  const requests: { text: string; answer: (row?: unknown) => void; fail: (reason?: unknown) => void }[] = [];
  return {
    requests,
    texts: () => requests.map(({ text }) => text),
    request: (text: string) =>
      new Promise<never>((answer, fail) => requests.push({ text, answer: answer as () => void, fail })),
  };
}
type BackEnd = ReturnType<typeof backEnd>;

function react({ request }: BackEnd, opinion: OpinionRecord, type: ReactionType | null, onFailure?: () => void) {
  return changeOpinion(opinion, {
    dedupeKey: 'reaction',
    optimisticUpdate: (row) => {
      if ((row.soutiens[0]?.sout_type ?? null) === type) return row;
      const soutiens_count = row.soutiens_count - row.soutiens.length + (type ? 1 : 0);
      return { ...row, soutiens: type ? [reactionOf(-1, type)] : [], soutiens_count };
    },
    send: (row) => request(type ? `POST ${row.sond_id} ${type}` : `DELETE ${row.soutiens[0]!.sout_id}`),
    onFailure,
  });
}

const bookmark = ({ request }: BackEnd, opinion: OpinionRecord, onFailure?: () => void) =>
  changeOpinion(opinion, {
    dedupeKey: 'bookmark',
    optimisticUpdate: (row) => (row.is_bookmarked ? row : { ...row, is_bookmarked: 1 }),
    send: () => request('BOOKMARK'),
    onFailure,
  });

const settle = () => new Promise((resolve) => setTimeout(resolve, 5));

/** What the road loads by itself. */
let reloads: BackEnd;

async function reload(index: number, result: OpinionRecord | number) {
  const text = async () => JSON.stringify({ success: true, data: result });
  for (let waits = 0; !reloads.requests[index] && waits < 200; waits++) await settle(); // the machine may be busy
  reloads.requests[index]!.answer({ status: typeof result === 'number' ? result : 200, text });
  await settle();
}

afterEach(() => {
  session.dispatch({ type: 'SIGN_OUT' });
  reloads.requests.forEach(({ fail }) => fail());
});

beforeEach(() => {
  reloads = backEnd();
  globalThis.fetch = (address) => reloads.request(String(address).split('/api/')[1]!);
  clearStorage();
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  clearCache();
});

it('shows a change at once wherever the record is cached, then what the back end answers', async () => {
  const server = backEnd();
  const opinion = opinionOf(1);
  const other = opinionOf(2);
  queryClient.setQueryData(home, listOf(page([other]), page([opinion, other]), page([opinion])));
  queryClient.setQueryData(opinionKeys.detail(1), opinion);
  queryClient.setQueryData(opinionKeys.boostedOpinions('ForYou'), [opinion]);
  queryClient.setQueryData(profileKeys.opinionProfile(9), listOf(page([opinion, other])));
  const likes = (row: OpinionRecord | undefined) => optimisticRecord(row!, 'sond_id').soutiens_count;
  const everywhere = () => [
    ...shown(),
    likes(queryClient.getQueryData(opinionKeys.detail(1))),
    likes(queryClient.getQueryData<OpinionRecord[]>(opinionKeys.boostedOpinions('ForYou'))![0]),
    ...shown(profileKeys.opinionProfile(9)),
  ];

  const over = react(server, opinion, 'LIKE');
  expect(everywhere()).toEqual(['- 5', 'LIKE 6', '- 5', 'LIKE 6', 6, 6, 'LIKE 6', '- 5']);
  expect(queryClient.getQueryData<{ pages: PageResult<unknown>[] }>(home)!.pages[0]!.data[0]).toBe(other);

  await settle();
  server.requests[0]!.answer({ ...reacted(1, 71), soutiens_count: 8 });
  await over;
  expect(everywhere()).toEqual(['- 5', 'LIKE 8', '- 5', 'LIKE 8', 8, 8, 'LIKE 8', '- 5']);
});

it('leaves a gift that was given while an older answer was on its way', async () => {
  const server = backEnd();
  const opinion = { ...opinionOf(1), sond_total_recompense: 0 };
  queryClient.setQueryData(opinionKeys.detail(1), opinion);
  const over = react(server, opinion, 'LIKE');
  await settle();
  patchOpinion({ sond_id: 1, sond_total_recompense: 5 });
  server.requests[0]!.answer({ ...opinion, ...reacted(1, 71) });
  await over;
  expect(queryClient.getQueryData(opinionKeys.detail(1))).toMatchObject({
    soutiens_count: 6,
    sond_total_recompense: 5,
  });
});

it('takes a failed change back to the letter, tells the caller, and holds up no other record', async () => {
  const server = backEnd();
  const onFailure = jest.fn();
  const before = listOf(page([reacted(1, 71, 'LOVE'), opinionOf(2)]));
  queryClient.setQueryData(home, before);
  const failing = react(server, before.pages[0]!.data[0] as OpinionRecord, null, onFailure);
  const working = react(server, before.pages[0]!.data[1] as OpinionRecord, 'WOW');
  expect(shown()).toEqual(['- 5', 'WOW 6']);

  await settle();
  server.requests[1]!.answer(reacted(2, 72, 'WOW'));
  await working;
  server.requests[0]!.fail(new Error('Network request failed'));
  await failing;
  expect(shown()).toEqual(['LOVE 6', 'WOW 6']);
  expect(queryClient.getQueryData<typeof before>(home)!.pages[0]!.data[0]).toEqual(before.pages[0]!.data[0]);
  expect(onFailure).toHaveBeenCalledWith(new Error('Network request failed'));
});

it('sends the taps on one record in order, and of those on the same thing only the last', async () => {
  const server = backEnd();
  const opinion = opinionOf(1);
  queryClient.setQueryData(home, listOf(page([opinion])));
  const taps = [
    react(server, opinion, 'LIKE'),
    react(server, opinion, null),
    bookmark(server, opinion),
    react(server, opinion, 'LOVE'),
    react(server, opinion, null),
  ];
  await settle();
  expect(server.texts()).toEqual(['POST 1 LIKE']);
  expect(shown()).toEqual(['- 5']);

  await settle();
  server.requests[0]!.answer(reacted(1, 71));
  await settle();
  server.requests[1]!.answer({ success: true });
  await settle();
  await reload(0, { ...reacted(1, 71), is_bookmarked: 1 });
  // With the id that only the first answer has told.
  expect(server.texts()).toEqual(['POST 1 LIKE', 'BOOKMARK', 'DELETE 71']);
  expect(shown()).toEqual(['- 5']);
  await settle();
  server.requests[2]!.answer(opinionOf(1, { is_bookmarked: 1 }));
  await Promise.all(taps);
  expect(shown()).toEqual(['- 5']);
});

describe('a record whose answer is lost', () => {
  const opinion = opinionOf(1);
  let server: BackEnd;

  beforeEach(async () => {
    server = backEnd();
    queryClient.setQueryData(home, listOf(page([opinion])));
    const over = react(server, opinion, 'LIKE');
    await settle();
    server.requests[0]!.fail();
    await over;
  });
  const loadSomething = () => queryClient.prefetchQuery({ queryKey: ['other'], queryFn: () => 1 });

  it('is taken back and loaded again; a tap meanwhile waits for the real id', async () => {
    expect([shown(), reloads.texts()]).toEqual([['- 5'], ['opinions/1']]);
    void react(server, opinion, null);
    await settle();
    expect(server.texts()).toEqual(['POST 1 LIKE']);
    await reload(0, reacted(1, 71));
    expect([shown(), server.texts()]).toEqual([['- 5'], ['POST 1 LIKE', 'DELETE 71']]);
  });

  it('sends nothing while it can not be loaded, and is asked for when the back end answers again', async () => {
    const onFailure = jest.fn();
    void react(server, opinion, 'WOW', onFailure);
    await reload(0, 500);
    await reload(1, 429);
    expect([shown(), server.texts(), onFailure.mock.calls.length]).toEqual([['- 5'], ['POST 1 LIKE'], 1]);
    await loadSomething();
    await reload(2, reacted(1, 71));
    expect(shown()).toEqual(['LIKE 6']);
  });

  it('leaves the lists once it is gone, and is not asked for again', async () => {
    await reload(0, 404);
    await loadSomething();
    expect([shown(), reloads.texts()]).toEqual([[], ['opinions/1']]);
  });
});

it.each([
  ['a lost answer', 'timeout', 1, 0],
  ['a lost answer', 'timeout', 0, 1],
  ['a refusal', 'refused', 1, 0],
  ['a refusal', 'refused', 0, 1],
] as const)('after %s (%s) looks first: is_bookmarked %i tells %i failures', async (_, kind, is_bookmarked, told) => {
  const server = backEnd();
  const onFailure = jest.fn();
  queryClient.setQueryData(home, listOf(page([opinionOf(1)])));
  const over = bookmark(server, opinionOf(1), onFailure);
  await settle();
  server.requests[0]!.fail(new ApiFailure(kind, kind));
  await settle();
  if (kind === 'timeout') await reload(0, 500);
  expect(onFailure).not.toHaveBeenCalled();
  const looks = kind === 'refused' ? [0] : is_bookmarked ? [1] : [1, 2, 3]; // what was cut off may come late
  for (const look of looks) await reload(look, opinionOf(1, { is_bookmarked }));
  await over;
  expect(onFailure).toHaveBeenCalledTimes(told);
  expect(queryClient.getQueryData(home)).toMatchObject({ pages: [{ data: [{ is_bookmarked }] }] });
  expect(server.texts()).toEqual(['BOOKMARK']);
});

it('sends the tap on a row that was not drawn again since the answer', async () => {
  const server = backEnd();
  queryClient.setQueryData(opinionKeys.detail(1), opinionOf(1));
  const over = react(server, opinionOf(1), 'LIKE');
  const drawn = optimisticRecord(queryClient.getQueryData<OpinionRecord>(opinionKeys.detail(1))!, 'sond_id');
  await settle();
  server.requests[0]!.answer(reacted(1, 71));
  await over;
  void react(server, drawn, null);
  await reload(0, reacted(1, 71));
  expect(server.texts()).toEqual(['POST 1 LIKE', 'DELETE 71']);
});

it('sends every change of which each one counts, in its turn, and tells of each that fails', async () => {
  const server = backEnd();
  const onFailure = jest.fn();
  const give = () => changeOpinion(opinionOf(1), { send: () => server.request('GIFT'), onFailure });
  void Promise.all([react(server, opinionOf(1), 'LIKE'), give(), give()]);
  await settle();
  expect(server.texts()).toEqual(['POST 1 LIKE']);
  await settle();
  server.requests[0]!.answer(reacted(1, 71));
  await settle();
  server.requests[1]!.fail();
  await settle();
  await reload(0, reacted(1, 71));
  expect([server.texts(), onFailure.mock.calls.length]).toEqual([['POST 1 LIKE', 'GIFT', 'GIFT'], 1]);
});

it.each([
  ['without a guess', undefined],
  ['whose guess can not read the record', (row: OpinionRecord) => ({ ...row, votes_count: row.options.length })],
])('sends a change %s, and shows its answer', async (_, optimisticUpdate) => {
  const server = backEnd();
  queryClient.setQueryData(home, listOf(page([opinionOf(1)])));
  const over = changeOpinion(opinionOf(1), { dedupeKey: 'vote', optimisticUpdate, send: () => server.request('VOTE') });
  await settle();
  server.requests[0]!.answer({ success: true, opinion: reacted(1, 71) });
  await over;
  expect([shown(), reloads.texts()]).toEqual([['LIKE 6'], []]);
});

it('stores no guess, and brings a confirmed change to the stored feed that is not open yet', async () => {
  const server = backEnd();
  const feed = (source: OpinionRecord) => listOf(page([opinionOf(2, { shared_opinion_data: source })])) as FeedSnapshot;
  queryClient.setQueryData(home, feed(opinionOf(1)));
  storage.viralsOpinionsCache.set(feed(opinionOf(1)));
  const over = react(server, opinionOf(1), 'LIKE');
  storage.homeOpinionsCache.set(queryClient.getQueryData(home));
  expect(storage.homeOpinionsCache.get()).toEqual(feed(opinionOf(1)));
  await settle();
  server.requests[0]!.answer(reacted(1, 71));
  await over;
  expect(storage.viralsOpinionsCache.get()).toEqual(feed(reacted(1, 71)));
});

it('shows the guess in a list that is filled meanwhile, and leaves a failed list failed', async () => {
  const server = backEnd();
  const rows = [opinionOf(1)];
  queryClient.setQueryData(['failed'], rows);
  await queryClient.prefetchQuery({ queryKey: ['failed'], queryFn: () => Promise.reject(new Error()), retry: false });
  const over = react(server, rows[0]!, 'LIKE');
  queryClient.setQueryData(home, listOf(page([opinionOf(1)])));
  expect(shown()).toEqual(['LIKE 6']);
  await settle();
  server.requests[0]!.answer(reacted(1, 71));
  await over;
  expect(queryClient.getQueryState(['failed'])).toMatchObject({ status: 'error', data: [{ soutiens_count: 6 }] });
});

it('says nothing of a failure that a later tap has overtaken', async () => {
  const server = backEnd();
  const onFailure = jest.fn();
  const opinion = opinionOf(1);
  queryClient.setQueryData(home, listOf(page([opinion])));
  const taps = [react(server, opinion, 'LIKE', onFailure), react(server, opinion, null, onFailure)];
  await settle();
  server.requests[0]!.fail();
  await settle();
  await reload(0, opinion);
  await Promise.all(taps);
  expect(server.texts()).toEqual(['POST 1 LIKE']);
  expect(shown()).toEqual(['- 5']);
  expect(onFailure).not.toHaveBeenCalled();
});

it('finds a comment under its opinion, among the replies and as the latest one of a card', async () => {
  const server = backEnd();
  const comment = { com_id: 4, votes_count: 0, subcomments: [] } as unknown as CommentRecord;
  queryClient.setQueryData(opinionKeys.comments(1), listOf(page([{ com_id: 3, subcomments: [comment] }])));
  queryClient.setQueryData(home, listOf(page([opinionOf(1, { last_comment: comment })])));
  const over = changeComment(comment, {
    dedupeKey: 'vote',
    optimisticUpdate: (row) => (row.votes_count ? row : { ...row, votes_count: 1 }),
    send: () => server.request('VOTE'),
  });
  await settle();
  server.requests[0]!.answer({ comment: { com_id: 4, votes_count: 1 } });
  await over;
  expect(queryClient.getQueryData(opinionKeys.comments(1))).toMatchObject({
    pages: [{ data: [{ com_id: 3, subcomments: [{ com_id: 4, votes_count: 1 }] }] }],
  });
  expect(queryClient.getQueryData(home)).toMatchObject({ pages: [{ data: [{ last_comment: { votes_count: 1 } }] }] });
});

describe('a list that is loaded meanwhile', () => {
  let loads: BackEnd;
  let observer: { refetch: () => Promise<unknown>; fetchNextPage: () => Promise<unknown> };
  let leave: () => void;
  const first = opinionOf(1);

  beforeEach(() => {
    loads = backEnd();
    queryClient.setQueryData(home, listOf(page([first], 2)));
    const feed = new InfiniteQueryObserver(queryClient, {
      queryKey: home,
      queryFn: ({ pageParam, signal }) => {
        void signal; // Read: a screen that closes calls its load off.
        return loads.request(`page ${pageParam as number}`) as Promise<PageResult<OpinionRecord>>;
      },
      ...pagingOptions,
      initialPageParam: 1 as unknown,
      staleTime: Infinity,
    });
    leave = feed.subscribe(() => {});
    observer = feed;
  });
  afterEach(() => leave());

  it.each([
    ['older than the tap', opinionOf(1, { soutiens_count: 7 }), 'LIKE 8', '- 7'],
    ['newer than the tap', reacted(1, 71), 'LIKE 6', 'LIKE 6'],
  ])('goes on showing the guess over an answer %s', async (_, loaded, during, afterFailure) => {
    const server = backEnd();
    void observer.refetch();
    const over = react(server, first, 'LIKE');
    loads.requests[0]!.answer(page([loaded]));
    await settle();
    expect(shown()).toEqual([during]);
    await settle();
    server.requests[0]!.fail();
    await over;
    expect(shown()).toEqual([afterFailure]);
  });

  it('does not lose a confirmed change to an answer that was asked for before', async () => {
    const server = backEnd();
    void observer.refetch();
    const over = react(server, first, 'LIKE');
    await settle();
    server.requests[0]!.answer(reacted(1, 71));
    await over;
    loads.requests[0]!.answer(page([first]));
    await settle();
    expect(shown()).toEqual(['LIKE 6']);

    // The next load was asked for afterwards: it is right, whatever it says.
    void observer.refetch();
    loads.requests[1]!.answer(page([opinionOf(1, { soutiens_count: 9 })]));
    await settle();
    expect(shown()).toEqual(['- 9']);
  });

  it.each(['before', 'after'])('keeps the change when a further page comes %s the confirmation', async (when) => {
    const server = backEnd();
    void observer.fetchNextPage();
    const over = react(server, first, 'LIKE');
    const confirm = async () => {
      await settle();
      server.requests[0]!.answer(reacted(1, 71));
      await over;
    };
    if (when === 'after') await confirm();
    loads.requests[0]!.answer(page([opinionOf(1), opinionOf(2)]));
    await settle();
    expect(shown()).toEqual(['LIKE 6', 'LIKE 6', '- 5']);
    if (when === 'before') await confirm();
    expect(shown()).toEqual(['LIKE 6', 'LIKE 6', '- 5']);
  });

  it('takes a failed change back although a further page was asked for while it was shown', async () => {
    const server = backEnd();
    const over = react(server, first, 'LIKE');
    void observer.fetchNextPage();
    await settle();
    server.requests[0]!.fail();
    await over;
    loads.requests[0]!.answer(page([opinionOf(2)]));
    await settle();
    expect(shown()).toEqual(['- 5', '- 5']);
  });

  it('keeps what else has changed while a further page was loaded', async () => {
    void observer.fetchNextPage();
    updateCommentListFrom(queryClient, 'Home', 1, { comment: { com_id: 4 } as CommentRecord });
    loads.requests[0]!.answer(page([opinionOf(2)]));
    await settle();
    expect(queryClient.getQueryData(home)).toMatchObject({
      pages: [{ data: [{ sond_id: 1, last_comment: { com_id: 4 } }] }, { data: [{ sond_id: 2 }] }],
      pageParams: [1, 2],
    });
  });

  it('keeps the change when the screen closes before its list has come', async () => {
    const server = backEnd();
    void observer.refetch();
    const over = react(server, first, 'LIKE');
    leave();
    expect(shown()).toEqual(['LIKE 6']);
    await settle();
    server.requests[0]!.answer(reacted(1, 71));
    await over;
    expect(shown()).toEqual(['LIKE 6']);
  });

  it('takes back the guess alone when the list has moved and the record has got a comment', async () => {
    const server = backEnd();
    const over = react(server, first, 'LIKE');
    const list = queryClient.getQueryData<ReturnType<typeof listOf>>(home)!;
    queryClient.setQueryData(home, listOf(page([opinionOf(5), ...list.pages[0]!.data])));
    updateCommentListFrom(queryClient, 'Home', 1, { comment: { com_id: 4 } as CommentRecord });
    expect(shown()).toEqual(['- 5', 'LIKE 6']);
    await settle();
    server.requests[0]!.fail();
    await over;
    expect(queryClient.getQueryData<typeof list>(home)!.pages[0]!.data).toEqual([
      opinionOf(5),
      { ...first, last_comment: { com_id: 4 } },
    ]);
  });
});

it('ends with the session: nothing more is sent, and the next one sees no guess', async () => {
  const server = backEnd();
  const onFailure = jest.fn();
  const opinion = opinionOf(1);
  queryClient.setQueryData(home, listOf(page([opinion])));
  const taps = [react(server, opinion, 'LIKE', onFailure), react(server, opinion, null, onFailure)];
  await settle(); // the first has left
  session.dispatch({ type: 'SIGN_OUT' });
  clearCache();
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'next' });
  queryClient.setQueryData(home, listOf(page([opinion])));
  await settle();
  server.requests[0]!.answer(reacted(1, 71));
  await Promise.all(taps);
  expect(shown()).toEqual(['- 5']);
  await settle();
  expect(server.texts()).toEqual(['POST 1 LIKE']);
  expect(onFailure).not.toHaveBeenCalled();
});

it('keeps the changes of two updaters for the same record apart, and sends one at a time', async () => {
  type Agora = { ago_id: number; membership?: string; isStarred?: boolean };
  const server = backEnd();
  /** Each updater loads only its own field. */
  const updaterOf = (field: keyof Agora) =>
    createOptimisticUpdater<Agora>({
      idField: 'ago_id',
      matches: (record) => field in record,
      load: ({ ago_id }) => server.request(`GET ${field} ${ago_id}`),
    });
  const [changeMembership, changeStar] = [updaterOf('membership'), updaterOf('isStarred')];
  const agora: Agora = { ago_id: 7, membership: 'none', isStarred: false };
  queryClient.setQueryData(['agora'], agora);
  const rendered = () => optimisticRecord(queryClient.getQueryData<Agora>(['agora'])!, 'ago_id');
  const answer = async (fields: object) => {
    await settle();
    server.requests.at(-1)!.answer(fields);
    await settle();
  };

  const joined = changeMembership(agora, {
    optimisticUpdate: (row) => ({ ...row, membership: 'member' }),
    send: () => server.request('JOIN'),
  });
  const starred = changeStar(agora, {
    optimisticUpdate: (row) => ({ ...row, isStarred: true }),
    send: () => server.request('STAR'),
  });
  const expected = { ago_id: 7, membership: 'member', isStarred: true };
  expect(rendered()).toEqual(expected);

  await answer({ success: true });
  await answer({ membership: 'member' });
  expect(rendered()).toEqual(expected);
  await answer({ success: true });
  await answer({ isStarred: true });
  await Promise.all([joined, starred]);
  expect(server.texts()).toEqual(['JOIN', 'GET membership 7', 'STAR', 'GET isStarred 7']);
  expect(queryClient.getQueryData(['agora'])).toEqual(expected);
});
