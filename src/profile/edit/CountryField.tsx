import { type Form, useFieldValue } from '@/core/form/useForm';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { Dropdown } from '@/core/ui/Dropdown';
import { useCountryList } from '@/core/ui/pickers/useCountryList';
import { useText } from '@/i18n/i18n';
import type { ProfileForm } from './profileForm';

type Props = { form: Form<ProfileForm>; isPage: boolean };

const NONE = 0;

/** A dropdown for one country or none. People and pages choose from different lists. */
export function CountryField({ form, isPage }: Props) {
  const text = useText();
  const personChoices = useStored(storage.editProfileCountriesList) ?? [];
  const { choices: pageChoices } = useCountryList({ isNeeded: isPage });
  return (
    <Dropdown
      placeholder={text('profilEdit:country')}
      choices={[{ value: NONE, label: text('profilEdit:country') }, ...(isPage ? pageChoices : personChoices)]}
      value={useFieldValue(form, 'user_pays')}
      onChange={(chosen) => form.set({ user_pays: chosen === NONE ? null : chosen })}
    />
  );
}
