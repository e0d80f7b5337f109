import { replaceEqualDeep } from '@tanstack/react-query';
import { isNotThere, isRefused } from '../api/ApiFailure';
import { once } from '../api/once';
import { session } from '../session/session';
import { changedFields, type Guess, tryGuess, withGuesses, withoutGuess } from './guesses';
import { queryClient } from './queryClient';
import {
  type Fields,
  findRecord,
  type IsMeant,
  NESTED,
  rewriteInMemory,
  rewriteRecords,
  rewriteSnapshots,
} from './rewriteRecords';

// The one road for a change that is shown before the back end has answered. Three rules:
//
// 1. Every copy of a record shows what the back end told, with the guesses of the open changes laid over it.
// 2. The changes of one record leave one after the other. What is told of it changes its own fields, never the records
//    that it carries.
// 3. From the moment a change leaves, the record is in doubt until the back end has told it: in the answer, or else in
//    a load that follows. Nothing is sent on a record in doubt, and no failure is told before it is known whether the
//    record is as wanted all the same.

export type Change<Row> = {
  /**
   * What of the record changes. Of two taps on the same the later one counts: the other is not sent any more. Leave it
   * out where each one counts, as a gift does.
   */
  what?: string;
  /**
   * The record as it will be; it gets every copy, also one that is so already. Where the same object comes back,
   * nothing is sent: a removal or a toggle needs that. A vote or a reaction gives a new one, since the row may be old
   * and a repetition does no harm. Without a guess the change is always sent, and shows with its answer.
   */
  guess?: Guess<Row>;
  /**
   * Makes it so, and resolves with the whole answer, whatever that holds. `row` is the record as the back end has it,
   * with its real ids.
   */
  send: (row: Row) => Promise<unknown>;
  /** What follows it, such as a push to the other: also where the answer was lost, and the record tells that it is so. */
  onDone?: () => void;
  /** The change was taken back. Not called when a later tap has overtaken it, or the session has ended. */
  onFailure?: (failure: unknown) => void;
};

type Kind<Row> = {
  idField: keyof Row & string;
  /** Where other things bear the same id. */
  isOne?: IsMeant;
  /** What the back end has of the record now. */
  load: (row: Row) => Promise<object>;
};

type Failure = { reason: unknown };
type Step = Change<Fields> & { isSent: boolean; end: (failure?: Failure) => void };
type Road = Pick<Kind<Fields>, 'load'> & {
  key: string;
  isMeant: IsMeant;
  signal: AbortSignal;
  told: Fields;
  steps: Step[];
  isWorking: boolean;
  /** `done`: the guess of a change that has succeeded, shown until the record is told. `isGone`: no use asking. */
  doubt?: { done?: Guess; isGone?: boolean };
};

const bySession = new WeakMap<AbortSignal, Map<string, Road>>();

/** One for each record that is being changed or is in doubt. */
function roads(signal = session.signal()) {
  if (!bySession.has(signal)) bySession.set(signal, new Map());
  return bySession.get(signal)!;
}

/** Makes the function that changes records of one kind. It resolves when the change is over, however it ended. */
export function roadFor<Row extends object>({ idField, isOne = () => true, load }: Kind<Row>) {
  return async (row: Row, change: Change<Row>): Promise<void> => {
    const tapped = withoutGuess(row as Fields);
    const key = `${idField} ${String(tapped[idField])}`;
    const road = roads().get(key) ?? {
      key,
      isMeant: (record) => record[idField] === tapped[idField] && isOne(record),
      load: load as Road['load'],
      signal: session.signal(),
      told: tapped,
      steps: [],
      isWorking: false,
      // A copy that still shows the guess of a change that is over was not drawn again yet: it has missed the answer.
      doubt: tapped === row ? undefined : {},
    };
    roads().set(key, road);
    road.told = { ...tapped, ...road.told }; // this copy may have fields that the first one lacked

    const failure = await new Promise<Failure | undefined>((end) => {
      const overtaken = road.steps.findIndex((step) => isSame(step, change) && !step.isSent);
      if (overtaken >= 0) road.steps.splice(overtaken, 1)[0]!.end();
      road.steps.push({ ...(change as unknown as Change<Fields>), isSent: false, end });
      draw(road);
      void work(road);
    });
    if (failure) change.onFailure?.(failure.reason);
  };
}

const isSame = (one: { what?: string }, other: { what?: string }) => !!one.what && one.what === other.what;

const failureOf = (job: Promise<void>) =>
  job.then(
    () => undefined,
    (reason: unknown): Failure => ({ reason }),
  );

async function work(road: Road) {
  if (road.isWorking) return;
  road.isWorking = true;
  while (!road.signal.aborted) {
    const unloaded = road.doubt && (await failureOf(loadAgain(road)));
    if (road.doubt) road.doubt.isGone = isNotThere(unloaded?.reason);
    const step = road.steps[0];
    if (!step || road.signal.aborted) break;

    const failure = unloaded ?? (await failureOf(send(road, step)));
    if (road.steps[0] === step) road.steps.shift();
    draw(road);
    const isOvertaken = road.steps.some((later) => isSame(later, step));
    step.end(isOvertaken || road.signal.aborted ? undefined : failure);
  }
  road.isWorking = false;
  road.steps.forEach((step) => step.end());
  if (!road.doubt) roads(road.signal).delete(road.key);
}

async function send(road: Road, step: Step) {
  step.isSent = true;
  const guessed = tryGuess(road.told, step.guess);
  if (guessed === road.told) return;
  road.doubt = {};
  const isAsWanted = async () => {
    await loadAgain(road);
    return tryGuess(road.told, step.guess) === road.told;
  };
  let isDoneHere = true;
  const answer = await (guessed ? once(() => step.send(road.told), isAsWanted) : step.send(road.told)).catch(
    async (failure: unknown) => {
      // What the back end refuses, somebody else has perhaps done meanwhile.
      if (!guessed || !isRefused(failure) || !(await isAsWanted().catch(() => false))) throw failure;
      isDoneHere = false;
    },
  );
  if (isDoneHere) step.onDone?.();
  road.steps.shift(); // so that the answer and the end of the guess are one redraw
  if (!road.doubt) return; // it was loaded to look for the change
  const record = findRecord(answer, road.isMeant);
  if (record && changedFields(road.told, guessed ?? {}).every((field) => field in record)) hear(road, record);
  else road.doubt = { done: step.guess };
}

const loadAgain = async (road: Road) => hear(road, await road.load(road.told));

const CARRIED = [...NESTED, 'user', 'agora'];

function hear(road: Road, record: object) {
  if (road.signal.aborted) return;
  const news = Object.fromEntries(Object.entries(record).filter(([field]) => !CARRIED.includes(field)));
  road.told = { ...road.told, ...news };
  road.doubt = undefined;
  draw(road, news);
  rewriteSnapshots(road.isMeant, (copy) => ({ ...copy, ...news }));
}

const look = (road: Road, news?: Fields) => (copy: Fields) => {
  const guesses = [road.doubt?.done, ...road.steps.map(({ guess }) => guess)].filter((guess) => !!guess);
  const told = withoutGuess(copy);
  // What is told as it was stays the same object: a like draws no poll again.
  return withGuesses(news ? replaceEqualDeep(told, { ...told, ...news }) : told, guesses);
};

let isDrawing = false;

/** What the road writes itself is no reason to draw again. */
function drawing(write: () => void) {
  const wasDrawing = isDrawing;
  isDrawing = true;
  try {
    write();
  } finally {
    isDrawing = wasDrawing;
  }
}

function draw(road: Road, news?: Fields) {
  if (!road.signal.aborted) drawing(() => rewriteInMemory(road.isMeant, look(road, news)));
}

/** A list that somebody else has written goes on showing the guesses. */
function drawAgain(rewrite: typeof rewriteInMemory) {
  if (!isDrawing) drawing(() => roads().forEach((road) => rewrite(road.isMeant, look(road))));
}

queryClient.getQueryCache().subscribe((event) => {
  const action = event.type === 'updated' ? event.action : undefined;
  if (event.type === 'added' || action?.type === 'success' || action?.type === 'setState') {
    drawAgain((isMeant, rewrite) => rewriteRecords(event.query, isMeant, rewrite));
  }
  // The back end answers again: time to ask for the records that could not be loaded.
  if (action?.type === 'success' && !action.manual) {
    for (const road of roads().values()) if (!road.doubt?.isGone) void work(road);
  }
});
