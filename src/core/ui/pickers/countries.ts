import type { Language } from '@/i18n/texts';
import type { Country } from '../../records/app';

/** What the countries are selected for. */
export type CountryPurpose = 'vote' | 'sponsoring';

/** The countries with an id and a name. */
export const offeredCountries = (stored: Country[] = []) =>
  stored.filter(({ ip_country_id, ip_country_name }) => ip_country_id && typeof ip_country_name === 'string');

/** Removes the country if it was selected, or adds it at the end. Compares ids, since a reload creates new objects. */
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
