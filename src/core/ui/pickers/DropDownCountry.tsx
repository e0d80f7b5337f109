import { StyleSheet, View } from 'react-native';
import { useInLanguage, useLanguage } from '@/i18n/i18n';
import type { Country } from '../../records/app';
import { space } from '../../theme/size';
import { Chip } from '../Chip';
import { Dropdown } from '../Dropdown';
import { countriesText, type CountryPurpose, toggleCountry } from './countries';
import { CountryFlag } from './CountryFlag';
import { MissingList } from './MissingList';
import { useCountryList } from './useCountryList';

type Props = {
  purpose: CountryPurpose;
  /** In the order of selection. An empty list means all countries. */
  countries: Country[];
  setCountries: (countries: Country[]) => void;
};

/** Selects any number of countries. The form holds the state. */
export function DropDownCountry({ purpose, countries, setCountries }: Props) {
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const { offered, choices, translate, missing } = useCountryList();
  const toggle = (country: Country | undefined) => country && setCountries(toggleCountry(countries, country));
  if (missing) return <MissingList {...missing} />;
  return (
    <View style={styles.picker}>
      <Dropdown
        label={inLanguage('Pays', 'Countries')}
        boxText={countriesText(countries, purpose, language)}
        choices={choices}
        value={countries.map(({ ip_country_id }) => ip_country_id)}
        onChange={(id) => toggle(offered.find(({ ip_country_id }) => ip_country_id === id))}
      />
      {countries.length > 0 && (
        <View style={styles.chips}>
          {countries.map((country) => (
            <Chip
              key={country.ip_country_id}
              text={translate(country.ip_country_name)}
              before={<CountryFlag country={country} />}
              onRemove={() => toggle(country)}
            />
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  picker: { gap: space.xs },
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.s },
});
