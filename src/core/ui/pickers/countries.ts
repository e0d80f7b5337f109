import type { Language } from '@/i18n/texts';
import type { Country } from '../../records/app';

/** What the countries are chosen for. */
export type CountryPurpose = 'vote' | 'sponsoring';

/** Those of the stored list that can be shown and sent. */
export const offeredCountries = (stored: Country[] = []) =>
  stored.filter(({ ip_country_id, ip_country_name }) => ip_country_id && typeof ip_country_name === 'string');

/** Out if it was chosen, else in, at the end. It is known by its id: the list may have been loaded again since. */
export function toggleCountry(chosen: Country[], country: Country): Country[] {
  const others = chosen.filter(({ ip_country_id }) => ip_country_id !== country.ip_country_id);
  return others.length < chosen.length ? others : [...chosen, country];
}

export function countriesText({ length }: Country[], purpose: CountryPurpose, language: Language): string {
  if (language === 'fr') {
    return length === 0 ? 'Tous les pays' : `${purpose === 'vote' ? 'Vote actif' : 'Actif'} dans ${length} pays`;
  }
  if (length === 0) return 'All countries ';
  return `${purpose === 'vote' ? 'Active voting' : 'Active'} in ${length} ${length === 1 ? 'country' : 'countries'}`;
}
