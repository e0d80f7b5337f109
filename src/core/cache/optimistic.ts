import type { Query } from '@tanstack/react-query';
import type { CommentRecord, OpinionRecord } from '../records/opinions';
import type { UserRowWithRelations } from '../records/profile';
import { session } from '../session/session';
import { queryClient } from './queryClient';
import { type Fields, rewriteRecords } from './rewriteRecords';

/**
 * The one road for a change that is shown before the back end has answered.
 *
 *     // opinion/sharing/react.ts
 *     export const react = (opinion: OpinionRecord, type: ReactionType | null) =>
 *       changeOpinion(opinion, {
 *         what: 'reaction',
 *         guess: (opinion) => withReaction(opinion, type),
 *         send: async ({ sond_id, soutiens }) => {
 *           const { opinion } = await (type ? storeReaction(sond_id, type) : deleteReaction(soutiens[0]!.sout_id));
 *           return opinion;
 *         },
 *       });
 *
 *     // in the button
 *     onPress={() => react(opinion, isLiked ? null : 'LIKE')}
 *
 * Every cached list that holds the record shows the guess at once, and goes on showing it when it is loaded meanwhile.
 * Changes of one record leave one after the other; other records do not wait for them. A final failure puts back what
 * the back end last said.
 */
export type Change<Row> = {
  /** What of the record changes. Of two taps on the same the later one counts: the other is not sent any more. */
  what: string;
  /** The record as it will be. One that is so already must come back as the same object: then nothing is sent. */
  guess: (row: Row) => Row;
  /**
   * Makes it so. `row` is the record as the back end has it, with its real ids. Answers the new record where the back
   * end does. What follows a success, such as a push to the author, belongs here too.
   */
  send: (row: Row) => Promise<Row | undefined | void>;
  /** For a list that lies outside the cache: gets the record whenever its look changes. */
  show?: (row: Row) => void;
  /** The change was taken back. Not called when a later tap has overtaken it, or the session has ended. */
  onFailure?: (failure: unknown) => void;
};

/** All three resolve when the change is over, however it ended. */
export const changeOpinion = (opinion: OpinionRecord, change: Change<OpinionRecord>) =>
  takeRoad('sond_id', opinion, change);

export const changeComment = (comment: CommentRecord, change: Change<CommentRecord>) =>
  takeRoad('com_id', comment, change);

/** `guess` gets every form in which a user with relations is cached: the counts of a profile are not always there. */
export const changeUser = (user: UserRowWithRelations, change: Change<UserRowWithRelations>) =>
  takeRoad('user_id', user, change);

type IdField = 'sond_id' | 'com_id' | 'user_id';
type Step = Change<Fields> & { isSent: boolean; over: () => void };
type Road = {
  isMeant: (record: Fields) => boolean;
  /** The record as the back end last told it. */
  told: Fields;
  /** Not confirmed yet, in the order in which they leave. */
  steps: Step[];
  isWorking: boolean;
  /** Confirmed while these lists were being loaded: what they bring may be older. */
  confirmed: { renew: (told: Fields) => Fields; loading: Set<Query> }[];
};

const underWay = new Map<string, Road>();
let signal: AbortSignal | undefined;

/** One for each record with a change under way, all of the running session. */
function roads() {
  if (signal !== session.signal()) underWay.clear();
  signal = session.signal();
  return underWay;
}

function takeRoad<Row extends object>(field: IdField, row: Row, change: Change<Row>): Promise<void> {
  const id = (row as Fields)[field];
  const key = `${field} ${id}`;
  // Stories and other records name a user too: only one with relations is a user.
  const isMeant = (record: Fields) => record[field] === id && (field !== 'user_id' || 'followers' in record);
  const road = roads().get(key) ?? {
    isMeant,
    told: withoutGuess(row) as Fields,
    steps: [],
    isWorking: false,
    confirmed: [],
  };
  roads().set(key, road);

  return new Promise((over) => {
    const overtaken = road.steps.findIndex((step) => step.what === change.what && !step.isSent);
    if (overtaken >= 0) road.steps.splice(overtaken, 1)[0]!.over();
    const step = { ...(change as unknown as Change<Fields>), isSent: false, over };
    road.steps.push(step);
    draw(road);
    step.show?.(look(road, road.told));
    if (!road.isWorking) void work(road, session.signal());
  });
}

async function work(road: Road, signal: AbortSignal) {
  road.isWorking = true;
  for (let step = road.steps[0]; step; step = road.steps[0]) {
    const { what, guess, send, show, onFailure, over } = step;
    step.isSent = true;
    let failure: { reason: unknown } | undefined;
    let answer: Fields | undefined | void;
    try {
      if (guess(road.told) !== road.told) answer = await send(road.told);
    } catch (reason) {
      failure = { reason };
    }
    if (signal.aborted) break;

    road.steps.shift();
    if (failure) draw(road);
    else confirm(road, guess, answer ?? undefined);
    show?.(look(road, road.told));
    if (failure && !road.steps.some((later) => later.what === what)) onFailure?.(failure.reason);
    over();
  }
  road.isWorking = false;
  road.steps.forEach((step) => step.over());
  tidy();
}

function confirm(road: Road, guess: Step['guess'], answer?: Fields) {
  const renew = (told: Fields) => {
    const row = guess(told);
    return row === told ? told : (answer ?? row);
  };
  road.confirmed.push({ renew, loading: new Set(queryClient.getQueryCache().findAll({ fetchStatus: 'fetching' })) });
  road.told = answer ?? guess(road.told);
  draw(road, (row) => answer ?? guess(withoutGuess(row)));
}

/**
 * A guessed record carries what the back end last told of it, so that any list may copy or move it. It does so in a
 * function because JSON leaves that out: no stored list and no request holds it.
 */
const TOLD = 'toldByBackEnd';

/** The record without guesses. Whoever changes single fields of a cached record starts from it. */
export const withoutGuess = <Row extends object>(row: Row): Row => (TOLD in row ? (row[TOLD] as () => Row)() : row);

function look(road: Road, told: Fields): Fields {
  const row = road.steps.reduce((guessed, step) => step.guess(guessed), told);
  return row === told ? told : { ...row, [TOLD]: () => told };
}

let isDrawing = false;

function draw(
  road: Road,
  tell: (row: Fields) => Fields = withoutGuess,
  queries = queryClient.getQueryCache().getAll(),
) {
  isDrawing = true;
  try {
    for (const query of queries) {
      rewriteRecords(queryClient, query, road.isMeant, (row) => look(road, tell(row)));
    }
  } finally {
    isDrawing = false;
  }
}

/** Lists that are loaded or changed while a change is under way go on showing it. */
queryClient.getQueryCache().subscribe((event) => {
  if (isDrawing || roads().size === 0 || (event.type !== 'updated' && event.type !== 'removed')) return;
  const { query } = event;
  if (event.type === 'updated' && (event.action.type === 'success' || event.action.type === 'setState')) {
    // A further page comes with the earlier pages as they stood when it was asked for.
    const isFresh = event.action.type === 'success' && !event.action.manual && !query.state.fetchMeta?.fetchMore;
    for (const road of roads().values()) {
      const hear = (row: Fields) => {
        const renewals = road.confirmed.filter(({ loading }) => loading.has(query));
        const told = renewals.reduce((newest, { renew }) => renew(newest), withoutGuess(row));
        if (isFresh) road.told = told;
        return told;
      };
      draw(road, hear, [query]);
    }
  }
  if (event.type === 'removed' || query.state.fetchStatus === 'idle') {
    for (const road of roads().values()) road.confirmed.forEach(({ loading }) => loading.delete(query));
    tidy();
  }
});

function tidy() {
  for (const [key, road] of roads()) {
    road.confirmed = road.confirmed.filter(({ loading }) => loading.size > 0);
    if (!road.isWorking && !road.confirmed.length) roads().delete(key);
  }
}
