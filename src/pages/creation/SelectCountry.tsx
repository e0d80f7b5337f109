import { useEffect } from 'react';
import { countries, usePersistedList } from '@/core/cache/persistedLists';
import { Dropdown } from '@/core/ui/Dropdown';
import { offeredCountries } from '@/core/ui/pickers/countries';
import { CountryFlag } from '@/core/ui/pickers/CountryFlag';
import { MissingList } from '@/core/ui/pickers/MissingList';
import { useText } from '@/i18n/i18n';

type Props = { value: number | undefined; setValue: (ip_country_id: number) => void };

/** A dropdown for one country. Without a `value`, it selects the first country once the list is loaded. */
export function SelectCountry({ value, setValue }: Props) {
  const text = useText();
  const { rows, missing } = usePersistedList(countries);
  const offered = offeredCountries(rows);
  const chosen = offered.find(({ ip_country_id }) => ip_country_id === value);
  const proposed = chosen ? undefined : offered[0]?.ip_country_id;
  useEffect(() => {
    if (proposed) setValue(proposed);
  }, [proposed, setValue]);

  if (missing) return <MissingList {...missing} />;
  return (
    <Dropdown
      label={text('profilParam:country')}
      text={chosen?.ip_country_name}
      choices={offered.map((country) => ({
        value: country.ip_country_id,
        label: country.ip_country_name,
        before: <CountryFlag country={country} />,
      }))}
      hidesSelected
      value={value}
      onChange={setValue}
    />
  );
}
