import { ApiFailure } from '@/core/api/ApiFailure';
import { session } from '@/core/session/session';
import { storeComment } from './api';
import { placeOf, type Target } from './draft';
import { outbox, sendComment, setDraft } from './outbox';

jest.mock('./api');
const post = jest.mocked(storeComment);
const target: Target = { opinion: { sond_id: 1, sond_caption: '' }, com_type: 'c' };
const place = placeOf(target);

function write(text: string) {
  const draft = { text };
  setDraft(place, draft);
  return sendComment(target, draft);
}

beforeEach(() => {
  session.dispatch({ type: 'SIGN_OUT' });
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  post.mockReset().mockRejectedValue(new ApiFailure('refused', 'No'));
});

test('of two failed sends one is back in the field, and the other is kept', async () => {
  await Promise.all([write('one'), write('two')]);
  const { drafts, running, failed } = outbox().getState();
  expect(drafts[place]).toEqual({ text: 'one' });
  expect(running).toEqual([]);
  expect(failed.map(({ draft }) => draft.text)).toEqual(['one', 'two']);
});

test('a form that has left whole is not sent again by itself', async () => {
  post.mockImplementation((_target, _user, _draft, { onProgress }) => {
    onProgress?.(100);
    return Promise.reject(new ApiFailure('offline', 'Network Error'));
  });
  expect((await write('one')).failed).toBeDefined();
  expect(post).toHaveBeenCalledTimes(1);
});

test('nothing reaches the next session', async () => {
  const sending = write('one');
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'other' });
  expect(await sending).toEqual({ isSent: false });
  expect(outbox().getState().drafts).toEqual({});
});
