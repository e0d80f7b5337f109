import type { ReactionType } from '@/core/records/opinions';
import { notFound, refuse } from '../core/answers';
import { notify } from '../core/notify';
import { oldestFirst } from '../core/order';
import { removeOpinion } from '../core/removeOpinion';
import { routes, type Call } from '../core/routes';
import {
  clips,
  feedPage,
  forYouFeed,
  homeFeed,
  newestOpinionsFirst,
  opinionPage,
  randomFeed,
  recentFeed,
  viralFeed,
} from '../views/feeds';
import { lastOpinions } from '../views/lastOpinions';
import { canVote, commentRecord, opinionRecord } from '../views/opinions';
import { countryOf, userOf } from '../views/people';
import { canSee, isAdministrator, isPublished, ownOpinion, visibleOpinion } from '../views/visibility';

const REACTIONS: readonly string[] = ['LIKE', 'LOVE', 'HAHA', 'WOW', 'SAD', 'ANGRY'] satisfies ReactionType[];

export default routes({
  'GET api/opinions/v2/welcome noSuccessFlag': (call) => ({ opinions: feedPage(call, homeFeed(call)) }),
  'GET api/opinions/v2/public noSuccessFlag': publicFeed,
  'GET api/opinions/public noSuccessFlag': publicFeed,
  'GET api/opinions/for-you noSuccessFlag': (call) => ({ opinions: feedPage(call, forYouFeed(call)) }),
  'GET api/v2/opinion/randomV2 noSuccessFlag': (call) => ({ opinions: feedPage(call, randomFeed(call)) }),
  'GET api/opinions/random noSuccessFlag': (call) => ({ opinions: feedPage(call, randomFeed(call)) }),
  'GET api/v2/opinion/opinion-clips': (call) => ({ opinions: opinionPage(call, clips(call)) }),

  // Includes muted opinions, like the profile of a user.
  'GET api/v2/opinion/opinion-clips-profil/{user_id}': (call) => {
    const rows = call.state.opinions.filter(
      (opinion) =>
        opinion.sond_user === call.path.user_id &&
        opinion.media !== null &&
        isPublished(call, opinion) &&
        canSee(call, opinion),
    );
    return { opinions: opinionPage(call, newestOpinionsFirst(rows)) };
  },

  'GET api/opinions/bookmarks noSuccessFlag': (call) => {
    const { state, viewer } = call;
    const marked = state.bookmarks.from(viewer.user_id).map(({ to }) => state.opinions.get(to));
    const rows = marked.filter((opinion) => opinion !== undefined).filter((opinion) => canSee(call, opinion));
    return { data: opinionPage(call, rows.reverse()) };
  },

  'GET api/opinions/queued noSuccessFlag': (call) => {
    const own = call.state.opinions.filter(
      (opinion) => opinion.sond_user === call.viewer.user_id && !isPublished(call, opinion),
    );
    return {
      data: opinionPage(
        call,
        oldestFirst(own, (opinion) => opinion.sond_created_at),
      ),
    };
  },

  'GET api/opinions/lastwelcome/{time} noSuccessFlag': (call) => lastOpinions(call, homeFeed(call), call.path.time),
  'GET api/opinions/lastpublic/{time} noSuccessFlag': (call) => lastOpinions(call, recentFeed(call), call.path.time),

  'GET api/opinions/{sond_id}': (call) => ({ data: opinionRecord(call, visibleOpinion(call, call.path.sond_id)) }),

  'POST api/opinions/{sond_id}/view noSuccessFlag': (call) => {
    const { state, viewer, path } = call;
    const opinion = visibleOpinion(call, path.sond_id);
    const sponsoring = state.sponsorings.find((sponsoring) => sponsoring.sponsor_opinion_id === opinion.sond_id);
    const isSponsored =
      sponsoring !== undefined &&
      sponsoring.brought_views < sponsoring.sponsor_targeted_views &&
      opinion.sond_user !== viewer.user_id;
    opinion.sond_views++;
    if (isSponsored) sponsoring.brought_views++;
    state.views.insert({
      view_opinion: opinion.sond_id,
      view_user: viewer.user_id,
      view_date: state.clock.now(),
      sponsored: isSponsored,
    });
  },

  'DELETE api/opinions/{sond_id}': (call) => {
    const { state, viewer } = call;
    const opinion = visibleOpinion(call, call.path.sond_id);
    const allowed = opinion.sond_user === viewer.user_id || isAdministrator(state, opinion.sond_group, viewer.user_id);
    if (!allowed) refuse();
    const deleted = opinionRecord(call, opinion);
    removeOpinion(state, opinion);
    return { opinion: deleted };
  },

  'POST api/opinions/{sond_id}/bookmark noSuccessFlag': (call) => {
    call.state.bookmarks.add(call.viewer.user_id, visibleOpinion(call, call.path.sond_id).sond_id);
  },
  'DELETE api/opinions/{sond_id}/remove_bookmark': (call) => {
    call.state.bookmarks.remove(call.viewer.user_id, existingId(call));
  },

  'POST api/opinions/{sond_id}/pinn': (call) => {
    const opinion = ownOpinion(call, call.path.sond_id);
    for (const other of call.state.opinions.filter((row) => row.sond_user === opinion.sond_user)) other.sond_pinned = 0;
    opinion.sond_pinned = 1;
  },
  'POST api/opinions/{sond_id}/unpinn': (call) => {
    ownOpinion(call, call.path.sond_id).sond_pinned = 0;
  },

  'POST api/opinions/{sond_id}/mute': (call) => {
    call.state.mutedOpinions.add(call.viewer.user_id, visibleOpinion(call, call.path.sond_id).sond_id);
  },
  'POST api/opinions/{sond_id}/unMute': (call) => {
    call.state.mutedOpinions.remove(call.viewer.user_id, existingId(call));
  },

  'POST api/votes': vote,

  'POST api/soutiens/v2/store': (call) => {
    const type = call.body.text('sout_type') ?? '';
    if (!REACTIONS.includes(type)) refuse({ message: 'No such reaction' }, 422);
    return react(call, type as ReactionType);
  },
  'POST api/soutiens': (call) => react(call, 'LIKE'),

  'DELETE api/soutiens/{sout_id}': (call) => {
    const { state, viewer, path } = call;
    const reaction = state.reactions.get(path.sout_id);
    const opinion = state.opinions.get(reaction?.sout_opinion);
    if (reaction?.sout_user !== viewer.user_id || !opinion) notFound();
    state.reactions.remove(reaction);
    return { opinion: opinionRecord(call, opinion) };
  },

  'POST api/shares': (call) => {
    const { state, viewer, body } = call;
    const opinion = visibleOpinion(call, body.int('share_opinion'));
    state.shares.insert({
      share_opinion: opinion.sond_id,
      share_user: viewer.user_id,
      share_receiver: userOf(state, body.int('share_user')).user_id,
      share_date: state.clock.now(),
    });
    notify(state, 'share', { from: viewer.user_id, to: opinion.sond_user, opinion: opinion.sond_id });
    return { opinion: opinionRecord(call, opinion) };
  },

  'POST api/report': (call) => {
    const type = call.body.text('type');
    if (type !== 'opinion' && type !== 'comment') refuse({ message: 'Nothing of this type can be reported' }, 422);
    report(call, type, call.body.int('post_id'));
  },
  'POST api/report-message': (call) => report(call, 'conversation', call.body.int('user_id')),
});

/** For removals from a list: the opinion has to exist, but the viewer may no longer see it. */
function existingId({ state, path }: Call<'{sond_id}'>): number {
  return state.opinions.get(path.sond_id)?.sond_id ?? notFound('No such opinion');
}

function publicFeed(call: Call) {
  const recent = call.query.text('orderBy') === 'sond_publishing';
  return { opinions: feedPage(call, recent ? recentFeed(call) : viralFeed(call)) };
}

/** Votes in the poll of an opinion or a comment. A second vote replaces the first. */
function vote(call: Call) {
  const { state, viewer, body } = call;
  const opinion = visibleOpinion(call, body.int('vote_opinion'));
  const vote_comment = body.int('vote_comment') || null;
  const option = state.options.get(body.int('vote_option'));
  if (option?.opt_opinion !== opinion.sond_id || option.opt_comment !== vote_comment) notFound('No such choice');
  if (state.clock.isPast(opinion.sond_finished_at) || !canVote(call, opinion)) refuse();

  const now = state.clock.now();
  const earlier = state.votes.find(
    (vote) =>
      vote.vote_user === viewer.user_id && vote.vote_opinion === opinion.sond_id && vote.vote_comment === vote_comment,
  );
  if (earlier) {
    earlier.vote_option = option.opt_id;
    earlier.vote_updated = now;
  } else {
    state.votes.insert({
      vote_opinion: opinion.sond_id,
      vote_option: option.opt_id,
      vote_user: viewer.user_id,
      vote_country: countryOf(state, viewer) ?? 0,
      vote_comment,
      vote_created: now,
      vote_updated: now,
    });
    if (vote_comment === null) {
      notify(state, 'vote', { from: viewer.user_id, to: opinion.sond_user, opinion: opinion.sond_id });
    }
  }
  const comment = state.comments.get(vote_comment);
  return {
    opinion: opinionRecord(call, opinion),
    already_voted: earlier !== undefined,
    ...(comment && { comment: commentRecord(call, comment) }),
  };
}

/** Adds a reaction. A second one of the same user changes the type of the first. */
function react(call: Call, sout_type: ReactionType) {
  const { state, viewer, body } = call;
  const opinion = visibleOpinion(call, body.int('sout_opinion'));
  const sout_comment = body.int('sout_comment') ?? 0;
  const comment = state.comments.get(sout_comment);
  if (sout_comment !== 0 && comment?.com_sond !== opinion.sond_id) notFound('No such comment');

  const now = state.clock.now();
  const earlier = state.reactions.find(
    (reaction) =>
      reaction.sout_user === viewer.user_id &&
      reaction.sout_opinion === opinion.sond_id &&
      reaction.sout_comment === sout_comment,
  );
  if (earlier) {
    earlier.sout_type = sout_type;
    earlier.sout_updated = now;
  } else {
    const { sout_id } = state.reactions.insert({
      sout_user: viewer.user_id,
      sout_opinion: opinion.sond_id,
      sout_comment,
      sout_story: null,
      sout_type,
      sout_created: now,
      sout_updated: now,
    });
    const about = { from: viewer.user_id, opinion: opinion.sond_id };
    if (comment) notify(state, 'commentReaction', { ...about, to: comment.com_user, comment: comment.com_text });
    else notify(state, 'opinionReaction', { ...about, to: opinion.sond_user, reaction: sout_id });
  }
  return { opinion: opinionRecord(call, opinion) };
}

function report({ state, viewer, body }: Call, type: 'opinion' | 'comment' | 'conversation', target: number | null) {
  state.reports.insert({
    report_user: viewer.user_id,
    report_type: type,
    report_target: target ?? 0,
    report_reasons: body.text('reasons') ?? '',
    report_info: body.text('info') ?? '',
    report_date: state.clock.now(),
  });
}
