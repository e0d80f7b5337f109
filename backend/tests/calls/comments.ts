/*
 * Covers reading, storing, editing and deleting the comments of one seeded opinion. A new comment
 * is stored, then edited and deleted through the newest id in the state, so these three calls must
 * keep their order. The last call has chloe try to delete an older comment, which must be refused.
 */
import { seedOpinion } from '../../seeds/opinions';
import type { State } from '../../state';
import { form } from '../forms';
import { comment, opinion } from '../opinionShapes';
import type { Case } from '../calls.test';
import { list, page, some } from '../shape';

export default (state: State): Case[] => {
  const { sond_id } = seedOpinion(state, 'manguier');
  // Looked up once, while the list is built, so comments stored later don't change it.
  const first = state.comments.find((row) => row.com_sond === sond_id);
  // Takes the newest comment of all opinions, not just of this one.
  const last = () => state.comments.all().at(-1)?.com_id;
  const text = { com_sond: String(sond_id), com_type: 'c', com_text: 'Merci @[Ben Whitaker](2) !' };
  return [
    {
      call: `GET api/opinions/paginated_comments/${sond_id}?page=1`,
      wholeAnswer: { fields: { datas: page(comment) } },
    },
    {
      call: `GET api/opinions/paginated_comments/${sond_id}?page=3`, // the last page
      wholeAnswer: { fields: { datas: page(comment) } },
    },
    { call: `GET api/opinions/allcomments/${sond_id}`, wholeAnswer: { fields: { comments: some(comment) } } },
    {
      call: 'POST api/comments/v2/store',
      body: form({ com_user: '1', ...text, com_parent: '0', sub_com_id: 'null' }),
      successWith: { opinion, tagged_users: list('text') },
    },
    { call: () => `POST api/comments/${last()}?_method=PUT`, body: form(text), successWith: { comment } },
    { call: () => `DELETE api/comments/${last()}`, successWith: { opinion } },
    {
      call: `DELETE api/comments/${first?.com_id}`,
      as: 'chloe',
      wholeAnswer: { fields: { success: false, opinion } },
    },
  ];
};
