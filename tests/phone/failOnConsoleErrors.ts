import { format } from 'node:util';
import { render } from '@testing-library/react-native/pure';
import type { ReactElement } from 'react';
import { ApiFailure } from '@/core/api/ApiFailure';
import { queryClient } from '@/core/cache/queryClient';
import { type Fields, findRecord } from '@/core/cache/rewriteRecords';
import { signOut } from '@/core/session/sessionLife';
import { wait } from '../time';
import { isQuiet } from './network';

const PATIENCE_MS = 60_000;

let complaints: string[] = [];

function raiseComplaint() {
  const [first] = complaints;
  complaints = [];
  if (first) throw new Error(first);
}

const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null;
/** What a tap changes wherever it stands: opinions, comments, people with their relations, agoras. */
const isChangeable = (value: Fields) =>
  ['soutiens', 'membership_status'].some((field) => field in value) || ('followers' in value && 'user_id' in value);

/** Where records lie that the cache can't find: a tap would not change them. */
function outOfReach(root: unknown): string[] {
  const reached = new Set<unknown>();
  findRecord(root, (record) => {
    reached.add(record);
    return false;
  });
  const lost = (value: unknown, way: string): string[] => {
    if (!isRecord(value)) return [];
    if (isChangeable(value) && !reached.has(value)) return [way];
    return Object.entries(value).flatMap(([field, held]) => lost(held, `${way}.${field}`));
  };
  return lost(root, '');
}

function complainOfRecords() {
  for (const { queryKey, state } of queryClient.getQueryCache().getAll()) {
    const [lost] = queryKey[0] === 'dev' ? [] : outOfReach(state.data);
    if (lost) console.error(`A change won't reach ${lost} of ${JSON.stringify(queryKey)}: see rewriteRecords.ts.`);
  }
}

/** Makes a test fail by whatever React, a library or the app writes to `console.error` while it runs. */
export function failOnConsoleErrors() {
  beforeAll(() => {
    const complain = (...words: unknown[]) => void complaints.push(format(...words).slice(0, 2000));
    jest.spyOn(console, 'error').mockImplementation(complain);
    jest.spyOn(console, 'warn').mockImplementation(() => {}); // the libraries miss the native views
    // A query would keep what its own code throws, and the screen only say that it could not load.
    queryClient.getQueryCache().subscribe((event) => {
      const failure = event.type === 'updated' && event.query.state.fetchFailureReason;
      if (failure && !(failure instanceof ApiFailure)) complain(failure);
    });
  });

  afterEach(async () => {
    complainOfRecords();
    await queryClient.cancelQueries(); // or their retries would be blamed on the next test
    raiseComplaint();
  });
  afterAll(async () => {
    await signOut();
    await untilNetworkIdle(); // an answer to a test that is over would end them all
  });
}

export async function draw(root: ReactElement) {
  await render(root);
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false }); // from here on time passes by itself
}

/** Until no request is on its way, also none that an answer has led to. */
export async function untilNetworkIdle() {
  for (let quiet = 0; quiet < 4; quiet = isQuiet() ? quiet + 1 : 0) await wait(10);
  raiseComplaint();
}

export async function until(what: string, isTrue: () => unknown) {
  const end = Date.now() + PATIENCE_MS;
  while (!(await isTrue())) {
    raiseComplaint();
    if (Date.now() > end) throw new Error(`Waited in vain until ${what}.`);
    await wait(10);
  }
  await untilNetworkIdle();
}
