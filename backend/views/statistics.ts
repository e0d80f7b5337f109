import type {
  AudienceType,
  EngagementPeriodRow,
  EngagementType,
  AudienceGenderRow,
  Periodicity,
  StatisticsDataset,
} from '@/core/records/sponsoring';
import { DAY, HOUR } from '../core/Clock';
import type { View } from '../core/routes';
import type { StoredOpinion } from '../rows/opinions';
import type { StoredUser } from '../rows/people';

export const GENDERS = [
  { code: 'M', fr: 'Homme', en: 'Male' },
  { code: 'F', fr: 'Femme', en: 'Female' },
  { code: 'A', fr: 'Autre', en: 'Other' },
] as const;

/** Users without a gender count as "other". */
export function genderOf(user: StoredUser | undefined): (typeof GENDERS)[number] {
  return GENDERS.find(({ code }) => code === user?.user_civility) ?? GENDERS[2];
}

/** The percentage with one decimal. 0 if `whole` is 0. */
export function percent(part: number, whole: number): number {
  return whole === 0 ? 0 : Math.round((part * 1000) / whole) / 10;
}

/** Counts each value, the most frequent first. */
export function tally(values: string[]): [value: string, count: number][] {
  const counts = new Map<string, number>();
  for (const value of values) counts.set(value, (counts.get(value) ?? 0) + 1);
  return [...counts].sort(([, a], [, b]) => b - a);
}

const SPANS = { DAY, WEEK: 7 * DAY, MONTH: 30 * DAY, YEAR: 365 * DAY, ALL_TIME: Infinity };

/** The new buddies and fans of the period by gender, and the change since the previous period. */
export function audienceByGender(view: View, type: AudienceType, periodicity: Periodicity): AudienceGenderRow[] {
  const { state, viewer } = view;
  const me = viewer.user_id;
  /** The date at which each user became a buddy or a fan, whichever was first. */
  const since = new Map<number, string>();
  const add = (user: number, date: string) => {
    const earlier = since.get(user);
    if (earlier === undefined || date < earlier) since.set(user, date);
  };
  if (type !== 'buddies') for (const { from, at } of state.fans.to(me)) add(from, at);
  if (type !== 'fans') {
    for (const row of state.buddies.filter((buddy) => buddy.budd_state === 1)) {
      const date = row.budd_response_date ?? row.budd_send_date;
      if (row.budd_sender === me) add(row.budd_receiver, date);
      if (row.budd_receiver === me) add(row.budd_sender, date);
    }
  }
  const members = [...since].map(([user, date]) => ({
    gender: genderOf(state.users.get(user)).code,
    age: state.clock.ms() - Date.parse(date),
  }));
  const span = SPANS[periodicity];
  const current = members.filter(({ age }) => age < span);
  const previous = members.filter(({ age }) => age >= span && age < 2 * span);
  return GENDERS.map(({ code, ...names }) => {
    const users = current.filter(({ gender }) => gender === code).length;
    const earlier = previous.filter(({ gender }) => gender === code).length;
    return {
      gender: names[viewer.user_lang_session],
      users,
      total_users: current.length,
      pourcentage: percent(users, current.length),
      variation: percent(users - earlier, earlier),
    };
  });
}

/** The engagement with the viewer's opinions in each period, oldest first. */
export function engagement(view: View, type: EngagementType, periodicity: Periodicity): EngagementPeriodRow[] {
  const dates = engagementDates(view, type);
  const limits = limitsOf(view, periodicity);
  return limits.slice(1).map((end, index) => {
    const start = limits[index] ?? end;
    const count = dates.filter((date) => date >= start && date < end).length;
    return { date_debut_periode: start, date_fin_periode: end, ...countFields(type, count) };
  });
}

/** `{ views: [{ total_views: 3 }] }`, but `{ votes: [{ votes: 3 }] }`. */
function countFields(type: EngagementType, count: number): Partial<EngagementPeriodRow> {
  return { [type]: [{ [type === 'votes' ? type : `total_${type}`]: count }] };
}

/** The limits of the periods. The last one is slightly in the future, so that current events count. */
function limitsOf({ state, viewer }: View, periodicity: Periodicity): string[] {
  const steps = { DAY: [24, HOUR], WEEK: [7, DAY], MONTH: [30, DAY] } as const;
  const now = state.clock.ms() + 1;
  if (periodicity in steps) {
    const [number, length] = steps[periodicity as keyof typeof steps];
    return Array.from({ length: number + 1 }, (_, index) => new Date(now - (number - index) * length).toISOString());
  }
  // YEAR and ALL_TIME consist of months.
  const start = periodicity === 'YEAR' ? addMonths(now, -12) : Date.parse(viewer.user_created_at);
  const limits: string[] = [];
  for (let month = 0; addMonths(start, month) < now; month++) {
    limits.push(new Date(addMonths(start, month)).toISOString());
  }
  return [...limits, new Date(now).toISOString()];
}

function addMonths(time: number, months: number): number {
  const date = new Date(time);
  return date.setUTCMonth(date.getUTCMonth() + months);
}

function engagementDates({ state, viewer }: View, type: EngagementType): string[] {
  const own = new Set(
    state.opinions.filter((opinion) => opinion.sond_user === viewer.user_id).map((opinion) => opinion.sond_id),
  );
  switch (type) {
    case 'views':
      return state.views.filter((view) => own.has(view.view_opinion)).map((view) => view.view_date);
    case 'likes':
      return state.reactions
        .filter((reaction) => own.has(reaction.sout_opinion) && reaction.sout_comment === 0)
        .map((reaction) => reaction.sout_created);
    case 'shares':
      return [
        ...state.shares.filter((share) => own.has(share.share_opinion)).map((share) => share.share_date),
        ...state.opinions
          .filter((opinion) => own.has(opinion.shared_opinion ?? 0))
          .map((opinion) => opinion.sond_created_at),
      ];
    case 'comments':
    case 'suggestions':
      return state.comments
        .filter((comment) => own.has(comment.com_sond) && comment.com_type === (type === 'comments' ? 'c' : 's'))
        .map((comment) => comment.com_date_created);
    case 'votes':
      return state.votes.filter((vote) => own.has(vote.vote_opinion)).map((vote) => vote.vote_created);
  }
}

/** The options of an opinion's poll, with the votes for which `isCounted` is true. */
export function pollResults(
  { state }: View,
  { sond_id }: StoredOpinion,
  isCounted: (voter: StoredUser | undefined, country: number) => boolean = () => true,
): StatisticsDataset {
  const votes = state.votes.filter(
    (vote) =>
      vote.vote_opinion === sond_id &&
      vote.vote_comment === null &&
      isCounted(state.users.get(vote.vote_user), vote.vote_country),
  );
  return state.options
    .filter((option) => option.opt_opinion === sond_id && option.opt_comment === null)
    .map(({ opt_id, opt_libelle }) => {
      const count = votes.filter((vote) => vote.vote_option === opt_id).length;
      return { opt_libelle, votes: count, pourcentage: percent(count, votes.length) };
    });
}
