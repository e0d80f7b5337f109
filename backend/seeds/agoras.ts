import { DAY, HOUR } from '../core/Clock';
import type { StoredAgora, StoredMembership } from '../rows/chatsAgorasStories';
import type { State } from '../state';
import { agoraOpinions } from './content/agoraOpinions';
import { agoras, type Agora } from './content/agoras';
import { seedUser } from './people';

export function seedAgoras(state: State): void {
  agoras.forEach((content, index) => {
    const creator = seedUser(state, content.by);
    const agora = state.agoras.insert({
      ago_title: content.title,
      ago_presentation: content.presentation,
      ago_private: content.private ? 1 : 0,
      ago_picture: state.media.seedUrl(content.picture),
      ago_creator: creator.user_id,
      ago_created_at: state.clock.ago((150 - index * 7) * DAY),
    });
    addMembers(state, content, agora, index);
  });
}

/** An agora by its key in the seed content. */
export function seedAgora(state: State, key: string): StoredAgora {
  const title = agoras.find((candidate) => candidate.key === key)?.title;
  const agora = state.agoras.find((agora) => agora.ago_title === title);
  if (!agora) throw new Error(`No seed agora ${key}`);
  return agora;
}

/** Adds the creator, the authors, awa and others, up to the size in the seed content. */
function addMembers(state: State, content: Agora, { ago_id, ago_created_at }: StoredAgora, index: number): void {
  const awa = seedUser(state, 'awa').user_id;
  const maison = seedUser(state, 'maison').user_id;
  const authors = agoraOpinions.filter(({ agora }) => agora === content.key).map(({ by }) => by);
  // Everybody after the named accounts. `maison` is the last of those.
  const crowd = state.users.filter((user) => user.user_id > maison && user.user_type === null);
  // Each agora starts with somebody else.
  const others = crowd.map((_, place) => crowd[(place + index * 11) % crowd.length]?.user_id ?? 0);
  const creatorAndAuthors = [...new Set([content.by, ...authors])].map((name) => seedUser(state, name).user_id);
  const awaIfMember = content.awa === 'administrator' || content.awa === 'member' ? [awa] : [];
  const candidates = [...new Set([...creatorAndAuthors, ...awaIfMember, ...others])].filter(
    (id) => id !== awa || awaIfMember.length > 0,
  );

  const join = (user: number, hours: number, fields: Partial<StoredMembership> = {}) =>
    state.memberships.insert({
      agm_agora: ago_id,
      agm_user: user,
      agm_role: 0,
      agm_status: 1,
      agm_type: 0,
      agm_date: hours === 0 ? ago_created_at : state.clock.ago(hours * HOUR),
      ...fields,
    });

  candidates.slice(0, content.members).forEach((user, place) => {
    const administrates = place === 0 || (user === awa && content.awa === 'administrator');
    join(user, place === 0 ? 0 : 24 * 40 - place * 12, { agm_role: administrates ? 2 : 0 });
  });
  if (content.awa === 'asked') join(awa, 30, { agm_status: 0 });
  if (content.awa === 'invited') join(awa, 20, { agm_status: 0, agm_type: 1 });
  // Each agora also has three requests and two invitations.
  candidates.slice(content.members, content.members + 5).forEach((user, place) => {
    join(user, 15 - place * 2, { agm_status: 0, agm_type: place < 3 ? 0 : 1 });
  });
}
