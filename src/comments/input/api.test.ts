import { call } from '@/core/api/call';
import { loadPage } from '@/core/api/pages';
import type { NotificationRecord } from '@/core/records/notifications';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import type { Answer, PageEnvelope } from '@/core/records/page';
import { session } from '@/core/session/session';
import { signInAs, withLocalBackEnd } from '../../../tests/localBackEnd';
import { fetchOpinionComment, repliesOf } from '../api';
import { storeComment } from './api';

withLocalBackEnd();

test('a reply to a reply belongs to the same comment, and notifies the user whom it answers', async () => {
  const [opinion] = (await loadPage<OpinionRecord>('api/opinions/v2/public', 'opinions', 1)).data;
  const latestComment = async () => (await fetchOpinionComment(opinion!.sond_id, 1)).data[0]!;
  const write = async (username: string, text: string, replyTo?: CommentRecord) => {
    await signInAs(username);
    await storeComment({ opinion: opinion!, com_type: 'c', replyTo }, session.state().user.user_id, { text }, {});
  };
  await write('fay', 'Un');
  await write('dan', 'Deux', await latestComment());
  await write('ben', 'Trois', repliesOf(await latestComment())[0]);
  expect(repliesOf(await latestComment()).map(({ com_text }) => com_text)).toEqual(['Deux', 'Trois']);

  await signInAs('dan');
  const { notifications } =
    await call<Answer<{ notifications: PageEnvelope<NotificationRecord> }>>('api/paginated_notifs?page=1');
  expect(notifications.data[0]?.notif_content_fr).toBe('Ben Whitaker a répondu à votre commentaire.');
});
