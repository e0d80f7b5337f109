import { resolve } from 'node:path';
import { waitFor } from '@testing-library/react-native';
import { type CommentTarget, targetKey } from '@/comments/input/draft';
import { commentStore } from '@/comments/input/commentStore';
import { sendComment } from '@/comments/input/sendComment';
import { loadPage } from '@/core/api/pages';
import { opinionKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { react } from '@/core/reactions/react';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { hideOpinion, toggleBookmark } from '@/opinion/card/actions';
import { mediaFile } from '@/platform/mediaFile';
import { shareOpinion } from '@/publishing/publishOpinion';
import { alertMessages } from './alertMessages';
import { dev, withLocalBackEnd } from './localBackEnd';

jest.mock('@/platform/dialogs');
jest.mock('@/core/api/retry');
jest.mock('@/platform/files', () => jest.requireActual('./nodeForms').files);
withLocalBackEnd();
beforeEach(() => jest.clearAllMocks());

const feed = opinionKeys.list('Home');
const inFeed = () => queryClient.getQueryData<{ pages: { data: OpinionRecord[] }[] }>(feed)!.pages[0]!.data;

/** Loads the feed into the cache. Returns an opinion of another user that has a comment. */
async function loadOpinion() {
  const page = await loadPage<OpinionRecord>('api/opinions/v2/welcome', 'opinions', 1);
  queryClient.setQueryData(feed, { pages: [page], pageParams: [1] });
  const me = session.state().user.user_id;
  return page.data.find(({ sond_user, last_comment }) => sond_user !== me && last_comment)!;
}

/** Deletes something as its author, on another phone. */
async function deleteAs(username: string | null | undefined, path: string) {
  const { access_token } = await dev<{ access_token: string }>('as', { username });
  const headers = { authorization: `Bearer ${access_token}` };
  const answer = await fetch(`${storage.apiUrlOverride.get()}/api/${path}`, { method: 'DELETE', headers });
  expect(answer.status).toBe(200);
}

const share = (opinion: OpinionRecord) =>
  shareOpinion({ opinion, sond_caption: 'À lire', sond_diffusion: 0, sond_group: 0, attachments: [] });

const actions: [string, string, (opinion: OpinionRecord) => Promise<unknown>][] = [
  ['a reaction', 'POST api/soutiens/v2/store', (opinion) => react(opinion, 'LOVE')],
  ['a favourite', 'POST api/opinions/{id}/bookmark', toggleBookmark],
  // The caller of `hideOpinion` shows its failure. The other actions show it themselves.
  ['hiding it', 'POST api/opinions/{id}/mute', (opinion) => hideOpinion(opinion).catch(showDefaultFailure)],
  ['a re-share', 'POST api/opinions/v2/share', share],
];

describe.each(actions)('%s', (_, request, act) => {
  it.each(['404', 'a refusal'])('reports a deleted opinion once after %s, and removes its card', async (answer) => {
    const opinion = await loadOpinion();
    await deleteAs(opinion.user!.user_username, `opinions/${opinion.sond_id}`);
    const [method, path] = request.replace('{id}', `${opinion.sond_id}`).split(' ');
    if (answer !== '404') await dev('rule', { method, path, body: { success: false } });
    await act(opinion);
    await waitFor(() =>
      expect(alertMessages()).toEqual([expect.stringContaining("Ce contenu n'est plus disponible.")]),
    );
    expect(inFeed()).not.toContainEqual(expect.objectContaining({ sond_id: opinion.sond_id }));
  });

  it('keeps the card of an existing opinion when the request is refused', async () => {
    const opinion = await loadOpinion();
    const [method, path] = request.replace('{id}', `${opinion.sond_id}`).split(' ');
    await dev('rule', { method, path, body: { success: false } });
    await act(opinion);
    expect(alertMessages()).not.toContainEqual(expect.stringContaining('disponible'));
    expect(inFeed()).toContainEqual(expect.objectContaining({ sond_id: opinion.sond_id }));
  });
});

it('reports a deleted comment, removes it from its card, and keeps the text and file of a reply to it', async () => {
  const opinion = await loadOpinion();
  const comment = opinion.last_comment as CommentRecord;
  await deleteAs(comment.user.user_username, `comments/${comment.com_id}`);
  const target: CommentTarget = { opinion, com_type: 'c' };
  const file = { ...mediaFile(resolve('backend/media/photos/fig.jpg')), width: 10, height: 10 };
  const outcome = await sendComment({ ...target, replyTo: comment }, { text: 'Oui', file });
  expect(outcome).toMatchObject({ isSent: false, failed: { failure: 'gone' } });
  expect(commentStore().getState().drafts[targetKey(target)]).toEqual({ text: 'Oui', file });
  const card = () => inFeed().find(({ sond_id }) => sond_id === opinion.sond_id)!;
  await waitFor(() => expect(card().last_comment?.com_id).not.toBe(comment.com_id));

  const isGone = "Ce contenu n'est plus disponible.";
  const isGoneWithText = `${isGone}\n\n"Oui"`;
  expect(alertMessages()).toEqual([isGoneWithText]);
  await react(comment, 'LIKE');
  await waitFor(() => expect(alertMessages()).toEqual([isGoneWithText, isGone]));
});
