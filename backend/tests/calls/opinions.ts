/*
 * Covers the opinion feeds and what can be done with an opinion: viewing, bookmarking, pinning,
 * muting, voting, reacting, sharing, reporting, publishing and deleting. The function takes two
 * seeded opinions and finds their options and comments in the state. Ids known from the start are
 * put straight into the calls. Ids of records that earlier calls create are read by functions, so
 * those calls depend on the order of the list.
 */
import type { LastOpinionsPoll, OpinionDuration } from '@/core/records/opinions';
import { DAY } from '../../core/Clock';
import { seedOpinion } from '../../seeds/opinions';
import type { State } from '../../state';
import { file, form } from '../forms';
import { comment, opinion } from '../opinionShapes';
import type { Case } from '../calls.test';
import { absent, list, nothing, oneOf, page, record, some } from '../shape';

const duration = record<OpinionDuration>({
  duree_tag: oneOf('ONE_DAY', 'THREE_DAYS', 'ONE_WEEK', 'ONE_MONTH'),
  duree_en: 'text',
  duree_fr: 'text',
});

/**
 * Here users is a list of addresses, not of user rows. Both polls, lastwelcome and lastpublic,
 * answer with this shape.
 */
const lastOpinions = record<LastOpinionsPoll>({
  last_opinions: 'int',
  users: list('address'),
  opinions: list(opinion),
  ago_id: absent, // the app adds this field
});

export default (state: State): Case[] => {
  const id = (username: string) => state.users.find((user) => user.user_username === username)?.user_id;
  // Used for pinning and for the calls on a comment with a poll. The other opinion below takes the
  // views, bookmarks, mutes and shares.
  const own = seedOpinion(state, 'manguier').sond_id;
  const other = seedOpinion(state, 'telephone').sond_id;
  // With one argument it finds an option of the opinion's own poll, whose opt_comment is null.
  // With a comment id it finds an option of the poll in that comment. The comparison is strict, so
  // null matches null but not a missing value.
  const firstOption = (opinion: number, comment: number | null = null) =>
    state.options.find((option) => option.opt_opinion === opinion && option.opt_comment === comment)?.opt_id;
  // The first comment whose poll belongs to this opinion. The fallback to 0 keeps the type a plain
  // number, which the bodies below and firstOption accept.
  const commentWithPoll = state.comments.find(({ com_id }) => firstOption(own, com_id) !== undefined)?.com_id ?? 0;
  // The reaction is looked up when the DELETE path is made, after the call that stores one for
  // this opinion. An id taken now could not include it.
  const ownReaction = () =>
    state.reactions.find((reaction) => reaction.sout_user === id('awa') && reaction.sout_opinion === other);
  // Means the opinion published by the store call, as long as nothing newer is added. The update
  // and both deletions therefore stand between that call and the first share.
  const latest = () => state.opinions.all().at(-1)?.sond_id;
  // Cuts the fraction and the zone from the time, puts a space for the T and escapes the result
  // for a path: 2026-01-31T12:00:00 becomes 2026-01-31%2012%3A00%3A00. It follows the clock of the
  // state, not the real one.
  const yesterday = encodeURIComponent(state.clock.ago(DAY).slice(0, 19).replace('T', ' ')); // 2026-01-31 12:00:00
  // These paths get the prefix api/ and share one answer, a page of opinions. The variants differ
  // in version, order and page number.
  const feeds = [
    'opinions/v2/welcome?page=1',
    'opinions/v2/public?orderBy=sond_publishing&page=1',
    'opinions/v2/public?page=2',
    'opinions/for-you?page=1',
    'v2/opinion/randomV2?page=1',
    'opinions/public?page=1',
    'opinions/public?orderBy=sond_publishing&page=1',
    'opinions/random?page=1',
  ];
  // Kept apart from the feeds because they have a longer prefix, api/v2/opinion/, and are
  // described with successWith. The clips of one profile are asked for with and without a page
  // number.
  const clips = [
    'opinion-clips?page=1',
    `opinion-clips-profil/${id('fay')}`,
    `opinion-clips-profil/${id('fay')}?page=1`,
  ];
  // The fields common to publishing, updating and sharing. The numbers are text because they
  // travel in a form.
  const text = { sond_caption: 'Bonjour', sond_background: '#FFFFFF', sond_device_os: 'iOS', sond_group: '0' };

  // Calls that undo something follow the ones that do it, such as remove_bookmark after bookmark
  // and unpinn after pinn. The repeated share must come after the first one, or it would not be
  // refused.
  return [
    ...feeds.map((path): Case => ({ call: `GET api/${path}`, wholeAnswer: { fields: { opinions: page(opinion) } } })),
    ...clips.map((path): Case => ({ call: `GET api/v2/opinion/${path}`, successWith: { opinions: page(opinion) } })),
    { call: 'GET api/opinions/bookmarks?page=1', wholeAnswer: { fields: { data: page(opinion) } } },
    { call: 'GET api/opinions/queued?page=1', wholeAnswer: { fields: { data: page(opinion) } } },
    { call: `GET api/opinions/lastwelcome/${yesterday}`, wholeAnswer: lastOpinions },
    { call: `GET api/opinions/lastpublic/${yesterday}?orderBy=sond_publishing`, wholeAnswer: lastOpinions },
    { call: 'GET api/opinions/durees', wholeAnswer: some(duration) },

    { call: `GET api/opinions/${other}`, successWith: { data: opinion } },
    { call: `POST api/opinions/${other}/view`, wholeAnswer: nothing },
    { call: `POST api/opinions/${other}/view`, body: {}, wholeAnswer: nothing },
    { call: `POST api/opinions/${other}/bookmark`, wholeAnswer: nothing },
    { call: `DELETE api/opinions/${other}/remove_bookmark` },
    { call: `POST api/opinions/${own}/pinn` },
    { call: `POST api/opinions/${own}/unpinn` },
    { call: `POST api/opinions/${other}/mute` },
    { call: `POST api/opinions/${other}/unMute` },
    {
      call: 'POST api/votes',
      body: { vote_option: firstOption(other), vote_opinion: other },
      successWith: { opinion, already_voted: 'true/false' },
    },
    {
      call: 'POST api/votes',
      body: { vote_option: firstOption(own, commentWithPoll), vote_opinion: own, vote_comment: commentWithPoll },
      successWith: { opinion, comment, already_voted: 'true/false' },
    },
    {
      call: 'POST api/soutiens/v2/store',
      body: { sout_opinion: other, sout_type: 'WOW', sout_comment: 0 },
      successWith: { opinion },
    },
    { call: 'POST api/soutiens', body: { sout_opinion: own, sout_comment: commentWithPoll }, successWith: { opinion } },
    { call: () => `DELETE api/soutiens/${ownReaction()?.sout_id}`, successWith: { opinion } },
    { call: 'POST api/shares', body: { share_user: id('ben'), share_opinion: other }, successWith: { opinion } },
    {
      call: 'POST api/report',
      body: {
        type: 'comment',
        user_id: id('awa'),
        post_id: commentWithPoll,
        com_id: 0,
        reasons: 'Spam,Faux',
        info: '',
      },
    },
    {
      call: 'POST api/report',
      body: { type: 'opinion', user_id: id('awa'), post_id: '1', reasons: 'Compte piraté', info: 'Depuis hier' },
    },
    {
      call: 'POST api/report-message',
      body: { type: 'conversation', user_id: id('jon'), post_id: 0, com_id: 0, reasons: '', info: 'Il insiste' },
    },

    {
      call: 'POST api/opinions/v2/store',
      body: form({
        ...text,
        sond_type: 'image',
        sond_picture: file('photos/kite.jpg'),
        attachment_type_1: 'video',
        attachment_1: file('videos/park-morning.mp4', 'video/*', 'video'),
        attachment_thumbnail_1: file('videos/park-morning.jpg'),
      }),
    },
    { call: () => `POST api/opinions/${latest()}/update`, body: form({ sond_id: '0', ...text }) },
    { call: () => `DELETE api/opinions/${latest()}/delete_media?media_type=image`, body: {}, wholeAnswer: nothing },
    {
      // The store call above sends a video as attachment_1. The path is a function, so it looks
      // for the last attachment when called, before the opinion itself is deleted.
      call: () => `DELETE api/opinions/deleteAttachment/${state.attachments.all().at(-1)?.attach_id}`,
      body: {},
      wholeAnswer: nothing,
    },
    { call: () => `DELETE api/opinions/${latest()}`, successWith: { opinion } },
    { call: 'POST api/opinions/v2/share', body: form({ sond_id: String(other), ...text }) },
    {
      // The same opinion again: refused, although with a status of success.
      call: 'POST api/opinions/v2/share',
      body: form({ sond_id: String(other), ...text }),
      status: 201,
      wholeAnswer: { fields: { success: false } },
    },
  ];
};
