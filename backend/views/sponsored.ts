import { DAY } from '../core/Clock';
import type { View } from '../core/routes';
import type { StoredOpinion, StoredSponsoring } from '../rows/opinions';
import { countryOf } from './people';
import { isInFeeds } from './visibility';

const FAMILIES = ['goal', 'business', 'hobby', 'food', 'color'] as const;

/** The newest sponsored opinion of another user that has views left and targets the viewer. */
export function sponsoredOpinion(view: View): StoredOpinion | undefined {
  return view.state.sponsorings
    .filter(
      (sponsoring) => sponsoring.brought_views < sponsoring.sponsor_targeted_views && isTargeted(view, sponsoring),
    )
    .reverse()
    .map((sponsoring) => view.state.opinions.get(sponsoring.sponsor_opinion_id))
    .find((opinion) => opinion !== undefined && opinion.sond_user !== view.viewer.user_id && isInFeeds(view, opinion));
}

/** Whether the viewer belongs to the targeted gender, countries, badges and ages. */
function isTargeted({ state, viewer }: View, sponsoring: StoredSponsoring): boolean {
  // An empty list targets everybody.
  const targets = (list: readonly string[] | undefined, value: string | null | undefined) =>
    !list?.length || list.includes(value ?? '');
  const country = state.countries.find(
    (country) => country.ip_country_id === countryOf(state, viewer),
  )?.ip_country_name;
  const born = Date.parse(viewer.profile.prof_birthday ?? '');
  // Without a birth date this is NaN. Then both comparisons below are false, and no age limit applies.
  const age = (state.clock.ms() - born) / (365.25 * DAY);
  return (
    targets(sponsoring.sponsor_targeted_genders, viewer.user_civility) &&
    targets(sponsoring.sponsor_targeted_countries, country) &&
    FAMILIES.every((family) => targets(sponsoring.sponsor_targeted_badges[family], viewer[`user_badge_${family}`])) &&
    !(age < sponsoring.sponsor_targeted_age_from) &&
    !(age >= sponsoring.sponsor_targeted_age_to + 1)
  );
}
