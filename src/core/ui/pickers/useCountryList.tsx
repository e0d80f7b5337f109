import { useLanguage } from '@/i18n/i18n';
import { ipCountries, usePersistedList } from '../../cache/persistedLists';
import { useCountryTranslation } from '../../people/countries';
import { offeredCountries, sortByLabel } from './countries';
import { CountryFlag } from './CountryFlag';

/**
 * The countries of the back end, in its order, and the choices of a dropdown with the names in the user's language.
 * `isNeeded`: false skips the work.
 */
export function useCountryList({ isNeeded = true } = {}) {
  const language = useLanguage();
  const translate = useCountryTranslation(isNeeded);
  const { rows, missing } = usePersistedList(ipCountries);
  const offered = isNeeded ? offeredCountries(rows) : [];
  const choices = offered.map((country) => ({
    value: country.ip_country_id,
    label: translate(country.ip_country_name),
    before: <CountryFlag country={country} />,
  }));
  return { offered, choices: sortByLabel(choices, language), translate, missing };
}
