import type { Story, StoryAuthor, StoryViewer } from '@/core/records/stories';
import type { State } from '../../state';
import { file, form } from '../forms';
import { userRow, userRowWithRelations } from '../peopleShapes';
import type { Case } from '../calls.test';
import { list, nothing, oneOf, page, record, some } from '../shape';

const { viewers, user, ...story } = record<Story>({
  story_id: 'int',
  user_id: 'int',
  caption_text: 'text',
  caption_text_background: 'text',
  attach_url: 'address?',
  attach_type: oneOf('image', 'video', 'audio', null),
  attach_thumbnail: 'address?',
  attach_duration: 'number?',
  published_at: 'date',
  views_count: 'int',
  views: list('any'),
  viewers: some(record<StoryViewer>({ ...userRow.fields, pivot: { fields: { viewed_at: 'date' } } })),
  user: userRowWithRelations,
}).fields;

const author = record<Pick<StoryAuthor, 'stories'>>({ stories: list({ fields: story }) });

export default (state: State): Case[] => {
  const storyBy = (username: string) => {
    const user = state.users.find((user) => user.user_username === username);
    return state.stories.find((row) => row.user_id === user?.user_id && row.story_privacy === 'PUBLIC')?.story_id;
  };
  const [ofFay, ofBen] = [storyBy('fay'), storyBy('ben')];
  return [
    { call: 'GET api/story', wholeAnswer: { fields: { user_stories: some({ fields: { ...story, viewers } }) } } },
    {
      call: 'GET api/story?page=1',
      wholeAnswer: { fields: { data: page({ fields: { ...userRowWithRelations.fields, ...author.fields } }) } },
    },
    { call: `GET api/story/${ofBen}`, successWith: { data: { fields: { ...story, user } } } },
    { call: `POST api/story/${ofBen}/view`, body: {}, wholeAnswer: nothing },
    { call: `POST api/story/${ofBen}/reply`, body: { chat_messages_text: '😍' } },
    { call: `POST api/story/${ofFay}/mute`, body: {} },
    {
      call: 'POST api/story',
      body: form({
        caption_text_1: '',
        caption_text_background_1: '#22577A',
        story_privacy: 'PRIVATE',
        story_validity: 'ONE_DAY',
        attachment_1: file('photos/kite.jpg'),
        attachment_name_1: 'kite.jpg',
        attachment_type_1: 'image',
      }),
    },
    { call: () => `DELETE api/story/${state.stories.all().at(-1)?.story_id}`, body: {}, wholeAnswer: nothing },
  ];
};
