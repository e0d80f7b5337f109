import assert from 'node:assert/strict';
import { readdirSync } from 'node:fs';
import { test } from 'node:test';
import type { State } from '../state';
import { testBackend } from '../testBackend';
import { differences, type Shape } from './shape';

/** A call and the expected fields of its answer. Paths and bodies that need rows of earlier calls are functions. */
export interface Case {
  /** `POST api/votes`, with ids. */
  call: string | (() => string);
  /** JSON, or a `FormData`. */
  body?: unknown;
  /** The expected fields besides `success: true`. By default none. */
  successWith?: Record<string, Shape>;
  /** The whole answer, if it has no `success: true`. */
  wholeAnswer?: Shape;
  status?: number;
  /** The seed account that calls. Default: awa. */
  as?: string;
}

const FOLDER = new URL('./calls/', import.meta.url);

for (const file of readdirSync(FOLDER)) {
  test(`every call of ${file.replace('.ts', '')} returns exactly the expected fields`, async (t) => {
    const { default: casesOf } = (await import(new URL(file, FOLDER).href)) as { default: (state: State) => Case[] };
    const backend = await testBackend(t);
    const faults: string[] = [];
    for (const { call, body, successWith, wholeAnswer, status = 200, as = 'awa' } of casesOf(backend.state())) {
      const account = await backend.as(as);
      const name = typeof call === 'string' ? call : call();
      const [method = '', path = ''] = name.split(/ (.*)/);
      const sent: unknown = typeof body === 'function' ? body() : body;
      const reply = await account.request(method, path, sent);
      const shape: Shape = wholeAnswer === undefined ? { fields: { success: true, ...successWith } } : wholeAnswer;
      if (reply.status !== status) faults.push(`${name}: status ${reply.status} ${JSON.stringify(reply.body)}`);
      else faults.push(...differences(reply.body, shape).map((difference) => `${name}: ${difference}`));
    }
    assert.deepEqual(faults, []);
  });
}
