/*
 * Runs the same tests on an opinion and on a comment, with a fake `fetch` that acts as a small
 * server. That server remembers one reaction in `own`, and `record()` builds its current row from
 * it, so a reload returns whatever the last accepted request left behind. The tests tap through
 * `react` and `toggleReaction`, then compare the optimistic row from `shown()` with the requests
 * collected in `sent` and `methods`.
 */
import { act, renderHook } from '@testing-library/react-native';
import { wait } from '../../../tests/time';
import { opinionKeys } from '../cache/keys';
import { clearCache, queryClient } from '../cache/queryClient';
import { optimisticRecord, useOptimisticRecordFrom } from '../cache/optimisticRecords';
import type { OpinionRecord, ReactionType } from '../records/opinions';
import { session } from '../session/session';
import { react, toggleReaction } from './react';
import { ownReaction, type Reactable, reactionCount } from './reactionTypes';

jest.mock('../api/retry');

const key = opinionKeys.list('Home');
function row() {
  const cached = queryClient.getQueryData<Reactable[]>(key)![0]!;
  return 'com_id' in cached ? optimisticRecord(cached, 'com_id') : optimisticRecord(cached, 'sond_id');
}
/** The user's own reaction, and the counts of all reactions, of "like" and of "wow". */
const shown = () => [
  ownReaction(row()),
  row().soutiens_count,
  reactionCount(row(), 'LIKE'),
  reactionCount(row(), 'WOW'),
];

// The last value is the `sout_comment` expected in the request: 0 for an opinion, the `com_id` for
// a comment. The comment's `com_sond` is a text on purpose, since the request must contain the
// number 7.
describe.each([
  ['an opinion', { sond_id: 7 }, 'sond', 0],
  ['a comment', { com_id: 3, com_sond: '7' }, 'com', 3],
])('%s', (_name, ids, prefix, sout_comment) => {
  let sent: string[];
  let methods: unknown[];
  let own: ReactionType | undefined;
  let refuses: boolean;
  let losesAnswers: boolean;
  // The counts follow from `own`: with 'LIKE' the total is 3, likes 3 and wows 0; with 'WOW' they
  // are 3, 2 and 1; without a reaction 2, 2 and 0. A `sout_user` of 0 counts as the user's own in
  // `ownReactionRecord`.
  const record = () => ({
    ...ids,
    soutiens: own ? [{ sout_id: 55, sout_type: own, sout_user: 0 }] : [],
    soutiens_count: own ? 3 : 2,
    [`${prefix}_like_count`]: own === 'LIKE' ? 3 : 2,
    [`${prefix}_wow_count`]: own === 'WOW' ? 1 : 0,
  });

  beforeEach(() => {
    [sent, methods, own, refuses, losesAnswers] = [[], [], undefined, false, false];
    session.dispatch({ type: 'SIGN_OUT' });
    session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
    queryClient.setQueryData(key, [record()]);
    globalThis.fetch = (async (address: string, { method, body }: RequestInit) => {
      methods.push(method);
      if (method === 'GET') {
        const page = { data: [record()], current_page: 1, last_page: 1 };
        return { status: 200, text: async () => JSON.stringify({ success: true, data: record(), datas: page }) };
      }
      // A POST is recorded by its body, a DELETE by the path after `api/`, which shows the id that
      // was used.
      sent.push(method === 'POST' ? (body as string) : address.split('api/').at(-1)!);
      // A DELETE has no body, so 'null' is parsed and `own` becomes undefined, which removes the
      // reaction.
      if (!refuses) own = JSON.parse((body as string) ?? 'null')?.sout_type;
      // Thrown after `own` has changed: the server has stored the reaction, but the app doesn't
      // learn of it from this request.
      if (losesAnswers) throw new Error('Lost');
      return { status: 200, text: async () => JSON.stringify({ success: !refuses }) };
    }) as unknown as typeof fetch;
  });
  afterEach(clearCache);

  // The first like is already on its way when the other two taps come. WOW and the removal share
  // the dedupe key 'reaction', so the removal replaces WOW. It also sets `needsServerIds`, so its
  // request contains 55 instead of the temporary id made from the clock.
  test('each tap shows immediately; of the taps during a request, only the last is sent, with the real id', async () => {
    void toggleReaction(row());
    expect(shown()).toEqual(['LIKE', 3, 3, 0]);
    void react(row(), 'WOW');
    expect(shown()).toEqual(['WOW', 3, 2, 1]);
    const removal = toggleReaction(row());
    expect(shown()).toEqual([undefined, 2, 2, 0]);
    await removal;
    await wait();
    expect(sent).toEqual([JSON.stringify({ sout_opinion: 7, sout_type: 'LIKE', sout_comment }), 'soutiens/55']);
    expect(shown()).toEqual([undefined, 2, 2, 0]);
  });

  describe('a rendered record', () => {
    // A mock function as the hook, so that its calls count the renders. Each test clears it after
    // mounting to leave out the first ones.
    const renderRecord = jest.fn(() =>
      useOptimisticRecordFrom(
        () => queryClient.getQueryData<OpinionRecord[]>(key)?.[0],
        prefix === 'com' ? ('com_id' as 'sond_id') : 'sond_id',
      ),
    );

    test('renders once for each tap, and not again for the answer', async () => {
      const { result, unmount } = await renderHook(renderRecord);
      for (const expected of ['LIKE', undefined, 'LIKE']) {
        renderRecord.mockClear();
        await act(() => toggleReaction(result.current!).then(() => wait()));
        expect(ownReaction(result.current!)).toBe(expected);
        expect(renderRecord).toHaveBeenCalledTimes(1);
      }
      await unmount();
    });

    // For an equal reaction the optimistic update returns a copy of the row. The equal content
    // causes no render, while the new object still lets the request go out.
    test('does not render if the user chooses the same reaction again, but sends it', async () => {
      own = 'LIKE';
      queryClient.setQueryData(key, [record()]);
      const { result, unmount } = await renderHook(renderRecord);
      renderRecord.mockClear();
      await act(() => react(result.current!, 'LIKE').then(() => wait()));
      expect(renderRecord).not.toHaveBeenCalled();
      expect(methods).toEqual(['POST', 'GET']);
      await unmount();
    });

    test('can be tapped again after the answer: the next request has the real id', async () => {
      const { result, unmount } = await renderHook(renderRecord);
      const tap = () => act(() => toggleReaction(result.current!).then(() => wait()));
      await tap();
      await tap();
      expect(methods).toEqual(['POST', 'GET', 'DELETE', 'GET']); // each GET reloads the changed record
      expect(sent[1]).toBe('soutiens/55');
      await unmount();
    });
  });

  // The reload after the failed POST returns the stored WOW, so the counts stay at 3, 2 and 1
  // instead of falling back.
  test('a reaction whose answer was lost is found by the first reload', async () => {
    losesAnswers = true;
    await react(row(), 'WOW');
    await wait();
    expect({ shown: shown(), methods }).toEqual({ shown: ['WOW', 3, 2, 1], methods: ['POST', 'GET'] });
  });

  // Here `own` stays undefined, so the row must return from 3, 2 and 1 to the counts 2, 2 and 0.
  test('a refused reaction is removed again', async () => {
    refuses = true;
    await react(row(), 'WOW');
    await wait();
    expect(shown()).toEqual([undefined, 2, 2, 0]);
  });
});
