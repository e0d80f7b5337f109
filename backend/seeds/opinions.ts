import { addOpinion } from '../core/addOpinion';
import { localAddress } from '../core/address';
import { attach } from '../core/attachments';
import { DAY, HOUR, MINUTE, SECOND } from '../core/Clock';
import { removeOpinion } from '../core/removeOpinion';
import type { StoredOpinion } from '../rows/opinions';
import type { State } from '../state';
import { countryOf } from '../views/people';
import { isMember } from '../views/visibility';
import { seedAgora } from './agoras';
import { agoraOpinions } from './content/agoraOpinions';
import { countries } from './content/countries';
import { opinionKinds } from './content/opinionKinds';
import { opinions, scheduledOpinion, soonOpinions, type Opinion } from './content/opinions';
import { seedPoll, seedReactions, seedShares, seedViews, type Target } from './engagement';
import { seedMedia } from './media';
import { seedUser } from './people';

const EUROPE = ['BE', 'CH', 'DE', 'ES', 'FR', 'GB', 'IT', 'NL', 'PL', 'PT'];
const DEVICES = ['Android', 'iOS', 'Android', 'Web', 'iOS', 'Huawei'] as const;
/** Old versions of the app sent these texts if there was no place. */
const NO_PLACES = [null, 'null', null, '', null, 'undefined'];
/** Awa's bookmarks. */
const BOOKMARKS = ['lettre', 'sept', 'fay-vagues', 'telephone', 'balafon', 'assiettes', 'drums', 'mountain-clip'];

/** Special cases for single opinions, by their key in the seed content. */
const SPECIAL: Record<string, (state: State) => Partial<StoredOpinion>> = {
  'poll-soon': ({ clock }) => ({ sond_finished_at: clock.in(2 * MINUTE) }),
  'poll-europe': (state) => ({
    countries: countries.flatMap(({ code, en }) => {
      const country = state.countries.find((country) => country.ip_country_name === en);
      return country && EUROPE.includes(code) ? country.ip_country_id : [];
    }),
  }),
  'picture-change': () => ({ sond_activity: 'UPDATE_PROFILE_PICTURE' }),
  'cover-change': () => ({ sond_activity: 'UPDATE_COVER_PICTURE' }),
  edited: ({ clock }) => ({ sond_edited_at: clock.ago(20 * HOUR) }),
  'awa-epinglee': () => ({ sond_pinned: 1 }),
  conseil: () => ({ boosted: true }),
};

export function seedOpinions(state: State): void {
  const { clock } = state;
  const past = [...opinions, ...agoraOpinions].sort((a, b) => b.hours - a.hours);
  past.forEach((content, turn) => publish(state, content, clock.ago(content.hours * HOUR), turn));
  // These appear in the feeds while a developer uses the app.
  soonOpinions.forEach((content, index) => publish(state, content, clock.in((index + 1) * 36 * SECOND), index));
  const planned = publish(state, scheduledOpinion, clock.in(2 * DAY), 0);
  planned.sond_activity = 'PLANNED_OPINION';
  opinionKinds.forEach((content, turn) => publish(state, content, clock.ago(content.hours * HOUR), turn));

  const clip = seedOpinion(state, 'mountain-clip');
  if (clip.media) clip.media.thumbnail = null; // a video without a preview picture
  removeOpinion(state, seedOpinion(state, 'gone'));
  sponsor(state, 'awa-epinglee', 26);
  sponsor(state, 'assiettes', 312);
  sponsor(state, 'attieke', 140); // awa's Home shows it in the first row, and again in its pages

  const awa = seedUser(state, 'awa').user_id;
  BOOKMARKS.forEach((key, index) =>
    state.bookmarks.add(awa, seedOpinion(state, key).sond_id, clock.ago((index + 1) * 3 * HOUR)),
  );
  state.mutedOpinions.add(awa, seedOpinion(state, 'travaux').sond_id);
}

/** An opinion by its key in the seed content. */
export function seedOpinion(state: State, key: string): StoredOpinion {
  const content = [...opinions, ...agoraOpinions, ...opinionKinds].find((candidate) => candidate.key === key);
  const caption = content && seedText(state, content.text);
  const opinion = state.opinions.find((opinion) => opinion.sond_caption === caption);
  if (!opinion) throw new Error(`No seed opinion ${key}`);
  return opinion;
}

/** Replaces ids and addresses in a text. The seed content numbers the agoras from 1. */
export function seedText(state: State, text: string): string {
  return text
    .replaceAll('{web}', localAddress('outside/web'))
    .replace(/(@\[Agora\|[^\]]*\])\((\d+)\)/g, (_, name, number) => {
      return `${name}(${state.agoras.all()[Number(number) - 1]?.ago_id})`;
    });
}

/** `turn` numbers the opinions: it varies the devices, places and reacting users. */
function publish(state: State, content: Opinion, date: string, turn: number): StoredOpinion {
  const author = seedUser(state, content.by);
  const agora = content.agora ? seedAgora(state, content.agora).ago_id : 0;
  const { audio } = content;
  const opinion = addOpinion(state, {
    sond_user: author.user_id,
    sond_created_at: date,
    sond_device_os: DEVICES[turn % DEVICES.length],
    sond_place_name: content.place ?? NO_PLACES[turn % NO_PLACES.length] ?? null,
    sond_caption: seedText(state, content.text),
    sond_background: content.background ?? '#FFFFFF',
    sond_media_download: turn % 5 === 3 ? 0 : 1,
    sond_diffusion: agora || content.buddies ? 1 : 0,
    sond_group: agora,
    sond_views: content.views,
    media: content.file ? seedMedia(state, content.file) : null,
    audio: audio ? seedMedia(state, audio.file, { filename: audio.title ?? 'voice note' }) : null,
    shared_opinion: content.shares ? seedOpinion(state, content.shares).sond_id : null,
    ...SPECIAL[content.key ?? '']?.(state),
  });
  const more = (content.more ?? []).map((file) => seedMedia(state, file));
  attach(state, 'opinion', opinion.sond_id, more, date);

  const target = targetOf(state, opinion);
  seedReactions(state, target, content.reactions, turn);
  if (content.poll) seedPoll(state, target, content.poll, turn + 1);
  seedShares(state, target, Math.round(content.views / 300), turn);
  if (['awa', 'maison'].includes(content.by)) seedViews(state, target, content.views);
  return opinion;
}

/** The opinion as a target for reactions: only members in an agora, only the asked countries in a poll. */
export function targetOf(state: State, opinion: StoredOpinion): Target {
  const { sond_id, sond_user, sond_group, sond_created_at, countries } = opinion;
  return {
    opinion: sond_id,
    comment: 0,
    author: sond_user,
    since: sond_created_at,
    among: (user) =>
      (sond_group === 0 || isMember(state, sond_group, user.user_id)) &&
      (countries.length === 0 || countries.includes(countryOf(state, user) ?? 0)),
  };
}

/** Sponsors an opinion with a thousand views in awa's country. Chloe lives elsewhere, so her Home stays empty. */
function sponsor(state: State, key: string, brought_views: number): void {
  const { sond_id } = seedOpinion(state, key);
  const views = state.views.filter((view) => view.view_opinion === sond_id);
  for (const view of views.slice(-brought_views)) view.sponsored = true;
  state.sponsorings.insert({
    sponsor_opinion_id: sond_id,
    sponsor_targeted_views: 1000,
    sponsor_targeted_genders: [],
    sponsor_targeted_countries: countries.filter(({ code }) => code === 'CI').map(({ en }) => en),
    sponsor_targeted_badges: {},
    sponsor_targeted_age_from: 18,
    sponsor_targeted_age_to: 100,
    sponsor_date: state.clock.ago(9 * HOUR),
    brought_views,
  });
}
