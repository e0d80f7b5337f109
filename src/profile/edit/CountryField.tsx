import { countries, usePersistedList } from '@/core/cache/persistedLists';
import { type Form, useFieldValue } from '@/core/form/useForm';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { Dropdown } from '@/core/ui/Dropdown';
import { offeredCountries } from '@/core/ui/pickers/countries';
import { CountryFlag } from '@/core/ui/pickers/CountryFlag';
import { useLanguage, useText } from '@/i18n/i18n';
import { usePageCountryName } from '../countries';
import type { ProfileForm } from './profileForm';

type Props = { form: Form<ProfileForm>; isPage: boolean };

const NONE = 0;

/** A dropdown for one country or none. People and pages choose from different lists. */
export function CountryField({ form, isPage }: Props) {
  const text = useText();
  const personChoices = useStored(storage.editProfileCountriesList) ?? [];
  const language = useLanguage();
  const pageCountryName = usePageCountryName(isPage);
  const pageCountries = usePersistedList(countries).rows;
  // A function, since sorting takes long on a phone and people don't need this list.
  const pageChoices = () =>
    offeredCountries(pageCountries)
      .map((country) => ({
        value: country.ip_country_id,
        label: pageCountryName(country),
        before: <CountryFlag country={country} />,
      }))
      .sort((a, b) => a.label.localeCompare(b.label, language));
  return (
    <Dropdown
      placeholder={text('profilEdit:country')}
      choices={[{ value: NONE, label: text('profilEdit:country') }, ...(isPage ? pageChoices() : personChoices)]}
      value={useFieldValue(form, 'user_pays')}
      onChange={(chosen) => form.set({ user_pays: chosen === NONE ? null : chosen })}
    />
  );
}
