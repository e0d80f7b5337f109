import { notifyManager } from '@tanstack/react-query';
import { isGoneOrForbidden, isRefused, isOutcomeUnknown } from '../api/ApiFailure';
import { sendIdempotent } from '../api/exactlyOnce';
import { perSession } from '../session/perSession';
import { session } from '../session/session';
import { patchWhere } from './patchers';
import { queryClient } from './queryClient';
import { type Fields, findRecord, type RecordMatcher, NESTED } from './rewriteRecords';
import { looksTheSame, recordKey, setOptimisticChanges, serverRecordOf, tryChange } from './optimisticRecords';

// The one road for a change that is shown before the back end has answered. Three rules:
//
// 1. Every copy of a record is drawn as the back end told it, with the guesses of the open changes laid over it.
// 2. The changes of one record leave one after the other. What is told of it changes its own fields, never the records
//    that it carries.
// 3. From the moment a change leaves, the record is in doubt until the back end has told it: in the answer, or else in
//    a load that follows. No failure is told before it is known whether the record is as wanted all the same. Where that
//    load fails, the next change leaves only if it needs no record, or if all those before it have surely succeeded.

export type OptimisticChange<Row> = {
  /**
   * What of the record changes. Of two taps on the same the later one counts: the other is not sent any more. Leave it
   * out where each one counts.
   */
  dedupeKey?: string;
  /**
   * The record as it will be; it gets every copy that is drawn, also one that is so already. Where the same object comes
   * back, nothing is sent: a removal or a toggle needs that. A vote or a reaction gives a new one, since the row may be
   * old and a repetition does no harm. Without a guess the change is always sent, and shows with its answer.
   */
  optimisticUpdate?: (row: Row) => Row;
  /**
   * Makes it so, and resolves with the whole answer, whatever that holds. `row` is the record as the back end has it,
   * with its real ids.
   */
  send: (row: Row) => Promise<unknown>;
  /** `send` names an id in the record, and a guess only makes one up. */
  needsServerIds?: boolean;
  /** What follows it, such as a push to the other: also where the answer was lost, and the record tells that it is so. */
  onDone?: () => void;
  /** The change was taken back. Not called when a later tap has overtaken it, or the session has ended. */
  onFailure?: (failure: unknown) => void;
};

type Kind<Row> = {
  idField: keyof Row & string;
  /** Where other things bear the same id. */
  isOne?: RecordMatcher;
  /** What the back end has of the record now. */
  load: (row: Row) => Promise<object>;
  /** Of a change that came too late: there is no such record any more. */
  onGone?: () => void;
};

type Failure = { reason: unknown };
type Step = OptimisticChange<Fields> & { isSent: boolean; end: (failure?: Failure) => void };
type Road = Pick<Kind<Fields>, 'load' | 'onGone'> & {
  key: string;
  isMeant: RecordMatcher;
  signal: AbortSignal;
  serverRecord: Fields;
  steps: Step[];
  isWorking: boolean;
  /**
   * `done`: the guesses of changes that have succeeded, shown until the record is told. `isSure`: nothing but those has
   * changed it, and `told` has them too. `isGone`: no use asking. `unsure`: nobody knows what came of the last one.
   */
  doubt?: { done: Step['optimisticUpdate'][]; isSure: boolean; isGone?: boolean; unsure?: Failure };
};

/** One for each record that is being changed or is in doubt. */
const roads = perSession(() => new Map<string, Road>());

/** Makes the function that changes records of one kind. It resolves when the change is over, however it ended. */
export function createOptimisticUpdater<Row extends object>({ idField, isOne = () => true, load, onGone }: Kind<Row>) {
  return async (row: Row, change: OptimisticChange<Row>): Promise<void> => {
    const { told: tapped, isGuessed } = serverRecordOf(row);
    const key = recordKey(row, idField);
    const road = roads().get(key) ?? {
      key,
      isMeant: (record) => record[idField] === tapped[idField] && isOne(record),
      load: load as Road['load'],
      onGone,
      signal: session.signal(),
      serverRecord: tapped,
      steps: [],
      isWorking: false,
      // The change that it was drawn with is over: this copy has missed the answer.
      doubt: isGuessed ? { done: [], isSure: false } : undefined,
    };
    roads().set(key, road);
    road.serverRecord = { ...tapped, ...road.serverRecord }; // this copy may have fields that the first one lacked

    const failure = await new Promise<Failure | undefined>((end) => {
      const overtaken = road.steps.findIndex((step) => isSame(step, change) && !step.isSent);
      if (overtaken >= 0) road.steps.splice(overtaken, 1)[0]!.end();
      road.steps.push({ ...(change as unknown as OptimisticChange<Fields>), isSent: false, end });
      draw(key);
      void work(road);
    });
    if (failure) change.onFailure?.(failure.reason);
  };
}

const changedFields = (before: Fields, after: Fields) =>
  Object.keys(after).filter((field) => after[field] !== before[field]);

const isSame = (one: { dedupeKey?: string }, other: { dedupeKey?: string }) =>
  !!one.dedupeKey && one.dedupeKey === other.dedupeKey;

const failureOf = (job: Promise<void>) =>
  job.then(
    () => undefined,
    (reason: unknown): Failure => ({ reason }),
  );

async function work(road: Road) {
  if (road.isWorking) return;
  road.isWorking = true;
  let hasFailed = false;
  while (!road.signal.aborted) {
    const unloaded = road.doubt && (await failureOf(loadAgain(road)));
    if (road.doubt) road.doubt.isGone = isGoneOrForbidden(unloaded?.reason);
    const step = road.steps[0];
    if (!step || road.signal.aborted) break;

    const isHeldUp = road.doubt?.isGone || (step.optimisticUpdate && (step.needsServerIds || !road.doubt?.isSure));
    const failure = (isHeldUp && unloaded && (road.doubt?.unsure ?? unloaded)) || (await failureOf(send(road, step)));
    if (isOutcomeUnknown(failure?.reason)) road.doubt = { done: [], ...road.doubt, isSure: false, unsure: failure }; // it may come late
    if (road.steps[0] === step) road.steps.shift();
    drawWithNews(road);
    const isOvertaken = road.steps.some((later) => isSame(later, step));
    hasFailed ||= !!failure;
    step.end(isOvertaken || road.signal.aborted ? undefined : failure);
  }
  road.isWorking = false;
  road.steps.forEach((step) => step.end());
  if (hasFailed && road.doubt?.isGone && !road.signal.aborted) road.onGone?.();
  if (!road.doubt && !road.signal.aborted) roads().delete(road.key);
}

async function send(road: Road, step: Step) {
  step.isSent = true;
  const guessed = tryChange(road.serverRecord, step.optimisticUpdate);
  if (guessed === road.serverRecord) return;
  const { done = [], isSure = true } = road.doubt ?? {};
  road.doubt = { done, isSure: false };
  const isAsWanted = async () => {
    await loadAgain(road);
    const wanted = tryChange(road.serverRecord, step.optimisticUpdate);
    return !!wanted && looksTheSame(road.serverRecord, wanted); // a guess makes up the ids of an own reaction or vote
  };
  let isDoneHere = true;
  const answer = await (
    guessed
      ? sendIdempotent(() => step.send(road.serverRecord), isAsWanted, { inBackground: true })
      : step.send(road.serverRecord)
  ).catch(async (failure: unknown) => {
    // What the back end refuses, somebody else has perhaps done meanwhile.
    if (!guessed || !isRefused(failure) || !(await isAsWanted().catch(() => false))) throw failure;
    isDoneHere = false;
  });
  if (isDoneHere) step.onDone?.();
  road.steps.shift(); // its guess ends as the answer comes
  if (!road.doubt) return; // it was loaded to look for the change
  const record = findRecord(answer, road.isMeant);
  if (record && changedFields(road.serverRecord, guessed ?? {}).every((field) => field in record)) hear(road, record);
  else {
    road.serverRecord = guessed ?? road.serverRecord;
    road.doubt = { done: [...done, step.optimisticUpdate], isSure };
  }
}

const loadAgain = async (road: Road) => hear(road, await road.load(road.serverRecord));

/**
 * Views change with every answer: the next load brings them, or each like would draw its card twice. A gift takes no turn
 * here: the answer may be older.
 */
const LEFT_OUT = [...NESTED, 'user', 'agora', 'sond_views', 'sond_total_recompense', 'sond_gifts_given'];

function hear(road: Road, record: object) {
  if (road.signal.aborted) return;
  const news = Object.fromEntries(Object.entries(record).filter(([field]) => !LEFT_OUT.includes(field)));
  road.serverRecord = { ...road.serverRecord, ...news };
  road.doubt = undefined;
  notifyManager.batch(() => {
    drawWithNews(road);
    patchWhere(road.isMeant, news);
  });
}

function draw(key: string) {
  const { doubt, steps = [] } = roads().get(key) ?? {};
  setOptimisticChanges(
    key,
    [...(doubt?.done ?? []), ...steps.map(({ optimisticUpdate }) => optimisticUpdate)].filter((guess) => !!guess),
  );
}

/** Screens hear of the cache a moment later. Till then the guess stands in for the answer. */
const drawWithNews = ({ key }: Road) => notifyManager.schedule(() => draw(key));

// The back end answers again: time to ask for the records that could not be loaded.
queryClient.getQueryCache().subscribe((event) => {
  if (event.type !== 'updated' || event.action.type !== 'success' || event.action.manual) return;
  for (const road of roads().values()) if (!road.doubt?.isGone) void work(road);
});
