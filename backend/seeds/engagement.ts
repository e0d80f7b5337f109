import type { ReactionType } from '@/core/records/opinions';
import type { StoredUser } from '../rows/people';
import type { State } from '../state';
import { countryOf } from '../views/people';
import { seedMedia } from './media';
import { seedUser } from './people';

const REACTIONS: readonly ReactionType[] = ['LIKE', 'LOVE', 'HAHA', 'WOW', 'SAD', 'ANGRY'];

/** An opinion or a comment that many users react to. */
export interface Target {
  opinion: number;
  /** `com_id`, or 0. */
  comment: number;
  author: number;
  /** The time of publication. */
  since: string;
  /** The users who may take part. Everybody if absent. */
  among?: (user: StoredUser) => boolean;
}

/** The items from number `start` on, followed by those before it. */
export function startingAt<Item>(start: number, items: Item[]): Item[] {
  const first = items.length === 0 ? 0 : start % items.length;
  return [...items.slice(first), ...items.slice(0, first)];
}

/**
 * Chooses `count` users who react, vote or view. `turn` is a number of the opinion or comment, so that each starts with
 * another user. Awa takes part only in every fourth, so that she can still react to most opinions. `chloe` has no
 * relations, and `leo` has not confirmed his address, so they never take part.
 */
function someUsers(state: State, count: number, turn: number, { author, among }: Target): StoredUser[] {
  const [awa, chloe, leo] = [seedUser(state, 'awa'), seedUser(state, 'chloe'), seedUser(state, 'leo')];
  const allowed = state.users.filter((user) => user.user_id !== author && (among?.(user) ?? true));
  const others = allowed.filter((user) => user !== awa && user !== chloe && user !== leo);
  const chosen = startingAt(turn * 17, others).slice(0, count);
  if (turn % 4 === 1 && chosen.length > 0 && allowed.includes(awa)) chosen[turn % chosen.length] = awa;
  return chosen;
}

/** The time of the action at `index` of `count`. The actions are spread from the publication until now. */
function timeOf({ clock }: State, since: string, index: number, count: number): string {
  const start = Date.parse(since);
  return new Date(start + (Math.max(0, clock.ms() - start) * (index + 1)) / (count + 1)).toISOString();
}

/**
 * The value for the user at `index`, such as the type of a reaction. With fewer users than values, the proportions stay
 * the same.
 */
function proportionalValue<Value>(values: Value[], index: number, users: unknown[]): Value | undefined {
  return values[Math.floor((index * values.length) / users.length)];
}

/** Adds reactions. `counts`: like, love, haha, wow, sad, angry. */
export function seedReactions(state: State, target: Target, counts: readonly number[], turn: number): void {
  const types = REACTIONS.flatMap((type, index) => Array.from({ length: counts[index] ?? 0 }, () => type));
  const users = someUsers(state, types.length, turn, target);
  users.forEach((user, index) => {
    const date = timeOf(state, target.since, index, users.length);
    state.reactions.insert({
      sout_user: user.user_id,
      sout_opinion: target.opinion,
      sout_comment: target.comment,
      sout_story: null,
      sout_type: proportionalValue(types, index, users) ?? 'LIKE',
      sout_created: date,
      sout_updated: date,
    });
  });
}

/** Creates the options of a poll with their votes. */
export function seedPoll(
  state: State,
  target: Target,
  choices: readonly { text: string; votes: number; file?: string }[],
  turn: number,
): void {
  const opt_comment = target.comment || null;
  const votes = choices.flatMap(({ text, votes: count, file }) => {
    const media = file ? seedMedia(state, file) : null;
    const { opt_id } = state.options.insert({ opt_opinion: target.opinion, opt_comment, opt_libelle: text, media });
    return Array.from({ length: count }, () => opt_id);
  });
  const users = someUsers(state, votes.length, turn, target);
  users.forEach((user, index) => {
    const date = timeOf(state, target.since, index, users.length);
    state.votes.insert({
      vote_opinion: target.opinion,
      vote_option: proportionalValue(votes, index, users) ?? 0,
      vote_user: user.user_id,
      vote_country: countryOf(state, user) ?? 0,
      vote_comment: opt_comment,
      vote_created: date,
      vote_updated: date,
    });
  });
}

/** Adds single views for the statistics of an author. */
export function seedViews(state: State, target: Target, count: number): void {
  const viewers = someUsers(state, Infinity, 0, target);
  for (let index = 0; index < count; index++) {
    state.views.insert({
      view_opinion: target.opinion,
      view_user: viewers[(index * 7) % viewers.length]?.user_id ?? 0,
      view_date: timeOf(state, target.since, index, count),
      sponsored: false,
    });
  }
}

/** Lets `count` users send the opinion, each to the next one. */
export function seedShares(state: State, target: Target, count: number, turn: number): void {
  const people = someUsers(state, count + 1, turn, target);
  people.slice(0, count).forEach((user, index) => {
    state.shares.insert({
      share_opinion: target.opinion,
      share_user: user.user_id,
      share_receiver: people[index + 1]?.user_id ?? 0,
      share_date: timeOf(state, target.since, index, count),
    });
  });
}
