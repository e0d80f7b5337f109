import type { Language } from '@/i18n/texts';
import type { Country } from '../../records/app';
import { foldAccents } from '../../text/matchesSearch';

/** What the countries are selected for. */
export type CountryPurpose = 'vote' | 'sponsoring';

/** The countries with an id and a name. */
export const offeredCountries = (stored: Country[] = []) =>
  stored.filter(({ ip_country_id, ip_country_name }) => ip_country_id && typeof ip_country_name === 'string');

/** Sorts countries by the names that the user sees. The back end sorts them by their English names. */
export function sortByLabel<Choice extends { label: string }>(choices: Choice[], language: Language): Choice[] {
  if (language === 'en') return choices;
  // Comparing these keys is much faster on a phone than `localeCompare`.
  const keyed = choices.map((choice) => ({ choice, key: foldAccents(choice.label) }));
  return keyed.sort((a, b) => (a.key < b.key ? -1 : 1)).map(({ choice }) => choice);
}

/** Removes the country if it was selected, or adds it at the end. Compares ids, since a reload creates new objects. */
export function toggleCountry(chosen: Country[], country: Country): Country[] {
  const others = chosen.filter(({ ip_country_id }) => ip_country_id !== country.ip_country_id);
  return others.length < chosen.length ? others : [...chosen, country];
}

export function countriesText({ length }: Country[], purpose: CountryPurpose, language: Language): string {
  if (language === 'fr') {
    return length === 0 ? 'Tous les pays' : `${purpose === 'vote' ? 'Vote actif' : 'Actif'} dans ${length} pays`;
  }
  if (length === 0) return 'All countries '; // with a space at the end on purpose
  return `${purpose === 'vote' ? 'Active voting' : 'Active'} in ${length} ${length === 1 ? 'country' : 'countries'}`;
}
