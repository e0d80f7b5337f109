import { DAY } from '../core/Clock';
import type { StoredBuddy, StoredModeration } from '../rows/people';
import type { State } from '../state';
import { crowdOf, seedUser } from './people';

/** The relations between the seed accounts. `chloe` has none, for tests of empty lists. */
export function seedRelations(state: State): void {
  const { clock, fans, blocks, mutes } = state;
  const id = (username: string) => seedUser(state, username).user_id;
  const [awa, ben, fay, maison] = [id('awa'), id('ben'), id('fay'), id('maison')];

  const addBuddyRow = (
    sender: number,
    receiver: number,
    daysAgo: number,
    answer: Pick<StoredBuddy, 'budd_state' | 'budd_response_date'>,
  ) => {
    const sent = clock.ago(daysAgo * DAY);
    state.buddies.insert({
      budd_sender: sender,
      budd_receiver: receiver,
      budd_send_date: sent,
      budd_received_date: sent,
      ...answer,
    });
  };
  const addBuddies = (sender: number, receiver: number, daysAgo: number) =>
    addBuddyRow(sender, receiver, daysAgo, { budd_state: 1, budd_response_date: clock.ago((daysAgo - 1) * DAY) });
  const addRequest = (sender: number, receiver: number, daysAgo: number) =>
    addBuddyRow(sender, receiver, daysAgo, { budd_state: 0, budd_response_date: null });

  addBuddies(ben, awa, 300);
  addRequest(id('dan'), awa, 2);
  addRequest(awa, id('eve'), 3);
  fans.add(awa, fay, clock.ago(200 * DAY));
  blocks.add(id('gus'), awa, clock.ago(50 * DAY));
  blocks.add(awa, id('jon'), clock.ago(40 * DAY));
  mutes.add(awa, id('kim'), clock.ago(30 * DAY));

  // The index only distributes the relations. For example, `mariam_t` has index 0: she is a fan of awa and fay, and a
  // buddy of awa, ben and `rodrigue237`, who has index 5.
  const crowd = crowdOf(state).map((user) => user.user_id);
  crowd.forEach((other, index) => {
    const isEvery = (step: number) => index % step === 0;
    const daysAgo = 180 - index * 2;

    const relation = relationToAwa(index);
    if (relation === 'buddy' && isEvery(3)) addBuddies(awa, other, daysAgo);
    if (relation === 'buddy' && !isEvery(3)) addBuddies(other, awa, daysAgo);
    if (relation === 'has asked awa') addRequest(other, awa, 34 - index); // 10 to 7 days ago
    if (relation === 'was asked by awa') addRequest(awa, other, 40 - index); // 12 to 10 days ago

    // Three of four are fans of awa, and she is a fan of two of five.
    if (index % 4 !== 3) fans.add(other, awa, clock.ago(daysAgo * DAY));
    if (index % 5 < 2) fans.add(awa, other, clock.ago((daysAgo - 1) * DAY));

    if (isEvery(3)) addBuddies(other, ben, daysAgo);
    if (isEvery(2)) fans.add(other, fay, clock.ago(daysAgo * DAY));
    // Buddies among each other, so that suggested users have common buddies with awa.
    const fifthNext = crowd[(index + 5) % crowd.length];
    if (fifthNext !== undefined) addBuddies(other, fifthNext, daysAgo);
  });

  const addToTeam = (member: Pick<StoredModeration, 'up_user_id' | 'up_role' | 'accepted'>) =>
    state.moderations.insert({ up_page_id: maison, ...member });
  addToTeam({ up_user_id: awa, up_role: 'OWNER', accepted: true });
  addToTeam({ up_user_id: crowd[0] ?? ben, up_role: 'ADMIN', accepted: true });
  addToTeam({ up_user_id: ben, up_role: 'ADMIN', accepted: false });
}

/** Awa's buddies fill more than one page of 20. The app can suggest the strangers whom she doesn't follow. */
function relationToAwa(index: number): 'buddy' | 'has asked awa' | 'was asked by awa' | 'stranger' {
  if (index < 24) return 'buddy';
  if (index < 28) return 'has asked awa';
  if (index < 31) return 'was asked by awa';
  return 'stranger';
}
