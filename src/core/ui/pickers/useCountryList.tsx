import { useLanguage } from '@/i18n/i18n';
import { countries, usePersistedList } from '../../cache/persistedLists';
import { useCountryTranslation } from '../../people/countries';
import { foldAccents } from '../../text/matchesSearch';
import { offeredCountries } from './countries';
import { CountryFlag } from './CountryFlag';

/**
 * The countries of the back end, in its order, and the choices of a dropdown with the names in the user's language.
 * `isNeeded`: false skips the work.
 */
export function useCountryList(isNeeded = true) {
  const language = useLanguage();
  const translate = useCountryTranslation(isNeeded);
  const { rows, missing } = usePersistedList(countries);
  const offered = isNeeded ? offeredCountries(rows) : [];
  const choices = offered.map((country) => {
    const label = translate(country.ip_country_name);
    const sortKey = foldAccents(label); // comparing these is much faster on a phone than `localeCompare`
    return { value: country.ip_country_id, label, sortKey, before: <CountryFlag country={country} /> };
  });
  if (language !== 'en') choices.sort((a, b) => (a.sortKey < b.sortKey ? -1 : 1));
  return { offered, choices, translate, missing };
}
