import { format } from 'node:util';
import { render } from '@testing-library/react-native/pure';
import type { ReactElement } from 'react';
import { ApiFailure } from '@/core/api/ApiFailure';
import { queryClient } from '@/core/cache/queryClient';
import { type Fields, findRecord } from '@/core/cache/rewriteRecords';
import { signOut } from '@/core/session/sessionLife';
import { wait } from '../time';
import { isQuiet } from './network';

const TIMEOUT_MS = 60_000;

let consoleErrors: string[] = [];

function throwConsoleError() {
  const [first] = consoleErrors;
  consoleErrors = [];
  if (first) throw new Error(first);
}

const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null;
/** Records that a tap updates in every list: opinions, comments, people with their relations, agoras. */
const isChangeable = (value: Fields) =>
  ['soutiens', 'membership_status'].some((field) => field in value) || ('followers' in value && 'user_id' in value);

/** The paths of records that `rewriteRecords` doesn't find, so that a tap wouldn't update them. */
function unreachableRecords(root: unknown): string[] {
  const reached = new Set<unknown>();
  findRecord(root, (record) => {
    reached.add(record);
    return false;
  });
  const missedIn = (value: unknown, path: string): string[] => {
    if (!isRecord(value)) return [];
    if (isChangeable(value) && !reached.has(value)) return [path];
    return Object.entries(value).flatMap(([field, content]) => missedIn(content, `${path}.${field}`));
  };
  return missedIn(root, '');
}

function reportUnreachableRecords() {
  for (const { queryKey, state } of queryClient.getQueryCache().getAll()) {
    const [path] = queryKey[0] === 'dev' ? [] : unreachableRecords(state.data);
    if (path) console.error(`A change won't reach ${path} of ${JSON.stringify(queryKey)}: see rewriteRecords.ts.`);
  }
}

/** Fails a test if React, a library or the app calls `console.error` during it. */
export function failOnConsoleErrors() {
  beforeAll(() => {
    const record = (...words: unknown[]) => void consoleErrors.push(format(...words).slice(0, 2000));
    jest.spyOn(console, 'error').mockImplementation(record);
    jest.spyOn(console, 'warn').mockImplementation(() => {}); // libraries warn about the missing native views
    // React Query catches exceptions of our own code, and the screen would only show a failed load.
    queryClient.getQueryCache().subscribe((event) => {
      const failure = event.type === 'updated' && event.query.state.fetchFailureReason;
      if (failure && !(failure instanceof ApiFailure)) record(failure);
    });
  });

  afterEach(async () => {
    reportUnreachableRecords();
    await queryClient.cancelQueries(); // their retries would fail the next test
    throwConsoleError();
  });
  afterAll(async () => {
    await signOut();
    await untilNetworkIdle(); // an answer after the last test would crash the run
  });
}

/** Renders the whole app. */
export async function draw(root: ReactElement) {
  await render(root);
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false }); // React updates the app without `act` from now on
}

/** Waits until all requests are answered, including those that an answer triggers. */
export async function untilNetworkIdle() {
  let quietChecks = 0;
  while (quietChecks < 4) {
    await wait(10);
    quietChecks = isQuiet() ? quietChecks + 1 : 0;
  }
  throwConsoleError();
}

/** `what` completes the message "Waited in vain until …". */
export async function until(what: string, isTrue: () => unknown) {
  const deadline = Date.now() + TIMEOUT_MS;
  while (!(await isTrue())) {
    throwConsoleError();
    if (Date.now() > deadline) throw new Error(`Waited in vain until ${what}.`);
    await wait(10);
  }
  await untilNetworkIdle();
}
