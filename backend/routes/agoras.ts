import type { AgoraMembership } from '@/core/records/agoras';
import { notFound, refuse } from '../core/answers';
import { notify } from '../core/notify';
import { newestFirst } from '../core/order';
import { removeOpinion } from '../core/removeOpinion';
import { routes, type Call } from '../core/routes';
import type { StoredAgora, StoredMembership } from '../rows/chatsAgorasStories';
import {
  agoraDetail,
  agoraFeed,
  agoraRecord,
  agoraSuggestion,
  hasAdministratorRole,
  isAccepted,
  isInvitation,
  matchesName,
  isRequest,
  memberRow,
  membershipRecord,
  membersOf,
  pendingMemberships,
  publishedIn,
} from '../views/agoras';
import { opinionPage } from '../views/feeds';
import { lastOpinions } from '../views/lastOpinions';
import { userOf } from '../views/people';
import { isAdministrator, isMember, membershipOf } from '../views/visibility';

export default routes({
  'GET api/agoras': (call) => {
    const own = call.state.memberships.filter((membership) => membership.agm_user === call.viewer.user_id);
    const latest = newestFirst(own, (membership) => membership.agm_date);
    const records = (test: (membership: StoredMembership) => boolean) =>
      latest.filter(test).map((membership) => agoraRecord(call, agoraOf(call, membership.agm_agora)));
    return {
      agoras: records(isAccepted),
      requests: records(isRequest),
      invitations: records(isInvitation),
    };
  },

  'POST api/agoras': (call) => {
    const { state, viewer } = call;
    const { ago_id, ago_title } = state.agoras.insert({
      ...readAgora(call),
      ago_picture: null,
      ago_creator: viewer.user_id,
      ago_created_at: state.clock.now(),
    });
    addMembership(call, ago_id, viewer.user_id, { agm_role: 2, agm_status: 1 });
    return { agora: { ago_id, ago_title } };
  },

  'GET api/agoras/{ago_id}': (call) => {
    const agora = call.state.agoras.get(call.path.ago_id) ?? refuse();
    const own = membershipOf(call.state, agora.ago_id, call.viewer.user_id);
    const opinionIds = new Set(publishedIn(call, agora.ago_id).map((opinion) => opinion.sond_id));
    return {
      agora: agoraDetail(call, agora),
      membership_status: own ? membershipRecord(own) : null,
      votes: call.state.votes.count((vote) => opinionIds.has(vote.vote_opinion)),
    };
  },

  'PUT api/agoras/{ago_id}': (call) => {
    Object.assign(agoraToAdminister(call, call.path.ago_id), readAgora(call));
  },

  'DELETE api/agoras/{ago_id}': (call) => {
    const { state } = call;
    const agora = agoraToAdminister(call, call.path.ago_id);
    const { ago_id } = agora;
    for (const opinion of state.opinions.filter(({ sond_group }) => sond_group === ago_id))
      removeOpinion(state, opinion);
    state.memberships.removeWhere((membership) => membership.agm_agora === ago_id);
    state.mutedAgoras.removeTo(ago_id);
    state.agoras.remove(agora);
  },

  'POST api/agoras/cover-image': async (call) => {
    const agora = agoraToAdminister(call, call.body.int('ago_id'));
    const media = await call.state.media.store(call.body.file('image') ?? refuse({ message: 'No picture' }, 422));
    if (media.kind !== 'image') refuse({ message: 'This is no picture' }, 422);
    agora.ago_picture = media.url;
  },

  'GET api/agoras/v2/opinions/{ago_id}': (call) => ({
    opinions: opinionPage(call, agoraFeed(call, agoraOf(call, call.path.ago_id))),
  }),
  'GET api/agoras/last_opinions/{ago_id}/{time} noSuccessFlag': (call) =>
    lastOpinions(call, agoraFeed(call, agoraOf(call, call.path.ago_id)), call.path.time),

  // Includes agoras that the viewer has joined. The app finds the viewer in `users` and hides them.
  'GET api/agoras/agora-to-know': (call) => {
    const { state, viewer } = call;
    const joined = state.agoras.filter((agora) => isMember(state, agora.ago_id, viewer.user_id));
    const others = state.agoras.filter((agora) => !joined.includes(agora));
    return {
      agoras: [...others, ...joined.slice(0, 1)].map((agora) => agoraSuggestion(call, agora)),
      muted_agoras: state.mutedAgoras.from(viewer.user_id).map(({ to }) => ({ muted_agora_id: to })),
    };
  },
  'POST api/agoras/agora-to-know/mute noSuccessFlag': (call) =>
    call.state.mutedAgoras.add(call.viewer.user_id, agoraOf(call, call.body.int('ago_id')).ago_id),

  'POST api/agoras/join': (call) => {
    const me = call.viewer.user_id;
    const agora = agoraOf(call, call.body.int('agm_agora'));
    const existing = membershipOf(call.state, agora.ago_id, me);
    const own = existing ?? addMembership(call, agora.ago_id, me, {});
    if (agora.ago_private === 0 || isInvitation(own)) own.agm_status = 1;
    if (!existing && !isAccepted(own)) tellAdministrators(call, agora);
    const [moderator] = membersOf(call, agora.ago_id); // administrators come first
    return { info: membershipRecord(own), moderator: moderator?.agm_user ?? agora.ago_creator };
  },

  'POST api/agoras/members/delete-join noSuccessFlag': ({ state, viewer, body }) =>
    state.memberships.removeWhere(
      (membership) =>
        membership.agm_agora === body.int('agm_agora') &&
        membership.agm_user === viewer.user_id &&
        isRequest(membership),
    ),

  'POST api/agoras/members/leave-agora': (call) => {
    const own = membershipOf(call.state, agoraOf(call, call.body.int('agm_agora')).ago_id, call.viewer.user_id);
    if (!own || !isAccepted(own) || isLastAdministrator(call, own)) refuse();
    call.state.memberships.remove(own);
  },

  'POST api/agoras/members/remove': (call) => {
    const row = membershipToChange(call, call.body.int('agm_agora'));
    if (isLastAdministrator(call, row)) refuse();
    call.state.memberships.remove(row);
    return { agora: membershipRecord(row) };
  },

  'POST api/agoras/moderate-request': (call) => {
    const row = membershipToChange(call, call.body.int('agm_agora'));
    if (!isRequest(row) || call.body.int('agm_status') !== 1) refuse();
    row.agm_status = 1;
    // There is no event for an accepted request.
    notify(call.state, 'agoraInvitation', { from: call.viewer.user_id, to: row.agm_user, agora: row.agm_agora });
  },

  'POST api/agoras/{ago_id}/give_privilege': (call) => {
    const row = membershipToChange(call, call.path.ago_id);
    const role = call.body.int('agm_role');
    if (!isAccepted(row) || (role !== 0 && role !== 2) || (role === 0 && isLastAdministrator(call, row))) refuse();
    row.agm_role = role;
    if (role === 0) return; // the user is no longer an administrator
    notify(call.state, 'agoraInvitation', { from: call.viewer.user_id, to: row.agm_user, agora: row.agm_agora });
  },

  'POST api/agoras/invite': (call) => {
    const { state, viewer, body } = call;
    const { ago_id } = agoraOf(call, body.int('agm_agora'));
    const { user_id } = userOf(state, body.int('agm_user'));
    if (!isMember(state, ago_id, viewer.user_id) || membershipOf(call.state, ago_id, user_id)) refuse();
    addMembership(call, ago_id, user_id, { agm_type: 1 });
    notify(state, 'agoraInvitation', { from: viewer.user_id, to: user_id, agora: ago_id });
  },

  'GET api/agoras/users/{ago_id}': (call) => ({ members: memberPage(call, membersOf(call, idOf(call))) }),
  'GET api/agoras/pending_users/{ago_id}': (call) => ({
    members: memberPage(call, visiblePendingMemberships(call).filter(isRequest)),
  }),
  'GET api/agoras/members/{ago_id}': (call) => ({
    members: memberPage(call, membersOf(call, idOf(call))),
    requests: memberPage(call, visiblePendingMemberships(call)),
  }),
});

type AgoraCall = Call<'{ago_id}'>;

function agoraOf({ state }: Call, id: number | null): StoredAgora {
  return state.agoras.get(id) ?? notFound('No such agora');
}

function idOf(call: AgoraCall): number {
  return agoraOf(call, call.path.ago_id).ago_id;
}

/** The agora. Refuses a viewer who isn't its administrator. */
function agoraToAdminister(call: Call, id: number | null): StoredAgora {
  const agora = agoraOf(call, id);
  return isAdministrator(call.state, agora.ago_id, call.viewer.user_id) ? agora : refuse();
}

/** The membership of the user in `agm_user`. Refuses a viewer who isn't an administrator of the agora. */
function membershipToChange(call: Call, agora: number | null): StoredMembership {
  const { ago_id } = agoraToAdminister(call, agora);
  return membershipOf(call.state, ago_id, userOf(call.state, call.body.int('agm_user')).user_id) ?? refuse();
}

/** The last administrator can't leave, be removed or become a member. */
function isLastAdministrator({ state }: Call, row: StoredMembership): boolean {
  const others = state.memberships.filter((membership) => membership.agm_agora === row.agm_agora && membership !== row);
  return hasAdministratorRole(row) && !others.some(hasAdministratorRole);
}

function readAgora({ body }: Call): Pick<StoredAgora, 'ago_title' | 'ago_presentation' | 'ago_private'> {
  return {
    ago_title: body.text('ago_title')?.trim() ?? refuse({ message: 'A title is needed' }, 422),
    ago_presentation: body.text('ago_presentation') ?? '',
    ago_private: body.flag('ago_private'),
  };
}

function addMembership(
  { state }: Call,
  agora: number,
  user: number,
  fields: Partial<AgoraMembership>,
): StoredMembership {
  return state.memberships.insert({
    agm_agora: agora,
    agm_user: user,
    agm_role: 0,
    agm_status: 0,
    agm_type: 0,
    agm_date: state.clock.now(),
    ...fields,
  });
}

function tellAdministrators(call: Call, { ago_id }: StoredAgora): void {
  for (const { agm_user } of membersOf(call, ago_id).filter(hasAdministratorRole)) {
    notify(call.state, 'agoraRequest', { from: call.viewer.user_id, to: agm_user, agora: ago_id });
  }
}

/** Only administrators see requests and invitations. */
function visiblePendingMemberships(call: AgoraCall): StoredMembership[] {
  const id = idOf(call);
  return isAdministrator(call.state, id, call.viewer.user_id) ? pendingMemberships(call, id) : [];
}

function memberPage(call: Call, rows: StoredMembership[]) {
  const text = call.query.text('search');
  return call.page(text ? rows.filter((row) => matchesName(call, row, text)) : rows, (row) => memberRow(call, row));
}
