import { useEffect } from 'react';
import { useInLanguage } from '@/i18n/i18n';
import { countries, usePersistedList } from '../../cache/persistedLists';
import { Dropdown } from '../Dropdown';
import { offeredCountries } from './countries';
import { CountryFlag } from './CountryFlag';
import { MissingList } from './MissingList';

type Props = { countryValue: string | undefined; setCountryValue: (name: string) => void };

/** Selects one country by its name. Without a value, it selects the first when the list has loaded. */
export function DropDownOneCountry({ countryValue, setCountryValue }: Props) {
  const inLanguage = useInLanguage();
  const { rows, missing } = usePersistedList(countries);
  const offered = offeredCountries(rows);
  const first = offered[0]?.ip_country_name;
  useEffect(() => {
    if (!countryValue && first) setCountryValue(first);
  }, [countryValue, first, setCountryValue]);

  if (missing) return <MissingList {...missing} />;
  return (
    <Dropdown
      placeholder={inLanguage('Pays', 'Country')}
      text={countryValue || undefined}
      choices={offered.map((country) => ({
        value: country.ip_country_name,
        label: country.ip_country_name,
        before: <CountryFlag country={country} />,
      }))}
      hidesSelected
      value={countryValue}
      onChange={setCountryValue}
    />
  );
}
