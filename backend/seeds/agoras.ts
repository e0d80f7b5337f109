import { DAY, HOUR } from '../core/Clock';
import type { StoredAgora, StoredMembership } from '../rows/chatsAgorasStories';
import type { State } from '../state';
import { agoraOpinions } from './content/agoraOpinions';
import { agoras, type Agora } from './content/agoras';
import { startingAt } from './engagement';
import { crowdOf, seedUser } from './people';

const administrator = { agm_role: 2 } as const;
const asked = { agm_status: 0, agm_type: 0 } as const;
const invited = { agm_status: 0, agm_type: 1 } as const;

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

/**
 * Adds as many members as the seed content says: the creator, the authors of opinions in this agora, awa if she is a
 * member, and then accounts of the crowd. Of the next five accounts, three have asked to join and two are invited.
 */
function addMembers(state: State, content: Agora, { ago_id, ago_created_at }: StoredAgora, index: number): void {
  const { clock } = state;
  const awa = seedUser(state, 'awa').user_id;
  const isAwaMember = content.awa === 'administrator' || content.awa === 'member';
  const authors = agoraOpinions.filter(({ agora }) => agora === content.key).map(({ by }) => by);
  const creatorAndAuthors = [content.by, ...authors].map((username) => seedUser(state, username).user_id);
  const people = crowdOf(state).filter((user) => user.user_type === null);
  // Each agora starts 11 accounts later, so that the agoras have different members.
  const others = startingAt(index * 11, people).map((user) => user.user_id);
  const candidates = [...new Set([...creatorAndAuthors, awa, ...others])].filter((id) => id !== awa || isAwaMember);
  const members = candidates.slice(0, content.members);
  const pending = candidates.slice(content.members, content.members + 5);

  const addMembership = (user: number, date: string, fields: Partial<StoredMembership> = {}) =>
    state.memberships.insert({
      agm_agora: ago_id,
      agm_user: user,
      agm_role: 0,
      agm_status: 1, // a member
      agm_type: 0,
      agm_date: date,
      ...fields,
    });

  members.forEach((user, place) => {
    const isCreator = place === 0;
    const isAdministrator = isCreator || (user === awa && content.awa === 'administrator');
    const joined = isCreator ? ago_created_at : clock.ago(40 * DAY - place * 12 * HOUR);
    addMembership(user, joined, isAdministrator ? administrator : {});
  });
  if (content.awa === 'asked') addMembership(awa, clock.ago(30 * HOUR), asked);
  if (content.awa === 'invited') addMembership(awa, clock.ago(20 * HOUR), invited);
  pending.forEach((user, place) => {
    addMembership(user, clock.ago((15 - place * 2) * HOUR), place < 3 ? asked : invited);
  });
}
