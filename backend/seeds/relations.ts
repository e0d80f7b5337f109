import { DAY } from '../core/Clock';
import type { State } from '../state';
import { seedUser } from './people';

/** The relations between the seed accounts. `chloe` has none, for tests of empty lists. */
export function seedRelations(state: State): void {
  const { clock, fans, blocks, mutes } = state;
  const id = (username: string) => seedUser(state, username).user_id;
  const [awa, ben, fay, maison] = [id('awa'), id('ben'), id('fay'), id('maison')];
  // Everybody after the named accounts. `maison` is the last of those.
  const crowd = state.users.filter((user) => user.user_id > maison).map((user) => user.user_id);

  const befriend = (sender: number, receiver: number, days: number, accepted = true) => {
    const sent = clock.ago(days * DAY);
    state.buddies.insert({
      budd_sender: sender,
      budd_receiver: receiver,
      budd_state: accepted ? 1 : 0,
      budd_send_date: sent,
      budd_received_date: sent,
      budd_response_date: accepted ? clock.ago((days - 1) * DAY) : null,
    });
  };

  befriend(ben, awa, 300);
  befriend(id('dan'), awa, 2, false);
  befriend(awa, id('eve'), 3, false);
  fans.add(awa, fay, clock.ago(200 * DAY));
  blocks.add(id('gus'), awa, clock.ago(50 * DAY));
  blocks.add(awa, id('jon'), clock.ago(40 * DAY));
  mutes.add(awa, id('kim'), clock.ago(30 * DAY));

  // Awa has enough relations for a second page. A third of the others remain as suggestions.
  crowd.forEach((other, index) => {
    const days = 180 - index * 2;
    const [sender, receiver] = index % 3 === 0 ? [awa, other] : [other, awa];
    if (index < 24) befriend(sender, receiver, days);
    else if (index < 28) befriend(other, awa, 10 - (index - 24), false);
    else if (index < 31) befriend(awa, other, 12 - (index - 28), false);
    if (index % 4 !== 3) fans.add(other, awa, clock.ago(days * DAY));
    if (index % 5 < 2) fans.add(awa, other, clock.ago((days - 1) * DAY));
    if (index % 3 === 0) befriend(other, ben, days);
    if (index % 2 === 0) fans.add(other, fay, clock.ago(days * DAY));
    const neighbour = crowd[(index + 5) % crowd.length];
    if (neighbour !== undefined) befriend(other, neighbour, days);
  });

  const join = (user: number, role: 'OWNER' | 'ADMIN', accepted: boolean) =>
    state.moderations.insert({ up_page_id: maison, up_user_id: user, up_role: role, accepted });
  join(awa, 'OWNER', true);
  join(crowd[0] ?? ben, 'ADMIN', true);
  join(ben, 'ADMIN', false);
}
