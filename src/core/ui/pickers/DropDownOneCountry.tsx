import { useEffect } from 'react';
import { useInLanguage } from '@/i18n/i18n';
import { Dropdown } from '../Dropdown';
import { MissingList } from './MissingList';
import { useCountryList } from './useCountryList';

type Props = { countryValue: string | undefined; setCountryValue: (name: string) => void };

/** Selects one country by its name. Without a value, it selects the first when the list has loaded. */
export function DropDownOneCountry({ countryValue, setCountryValue }: Props) {
  const inLanguage = useInLanguage();
  const { offered, choices, translate, missing } = useCountryList();
  const first = offered[0]?.ip_country_name;
  useEffect(() => {
    if (!countryValue && first) setCountryValue(first);
  }, [countryValue, first, setCountryValue]);

  if (missing) return <MissingList {...missing} />;
  return (
    <Dropdown
      placeholder={inLanguage('Pays', 'Country')}
      boxText={countryValue ? translate(countryValue) : undefined}
      choices={choices}
      hidesSelected
      value={offered.find(({ ip_country_name }) => ip_country_name === countryValue)?.ip_country_id}
      onChange={(id) => setCountryValue(offered.find(({ ip_country_id }) => ip_country_id === id)!.ip_country_name)}
    />
  );
}
