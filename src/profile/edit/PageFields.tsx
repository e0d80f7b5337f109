import { LabelledField } from '@/core/form/LabelledField';
import { type Form, useFieldValue } from '@/core/form/useForm';
import { Dropdown } from '@/core/ui/Dropdown';
import { SelectMultiCategoryPage } from '@/core/ui/pickers/SelectMultiCategoryPage';
import { useText } from '@/i18n/i18n';
import type { ProfileForm } from './profileForm';

/** The fields that only pages have. */
export function PageFields({ form }: { form: Form<ProfileForm> }) {
  const text = useText();
  return (
    <>
      <LabelledField label="Visible page">
        <Dropdown
          label="Visible page"
          choices={[
            { value: 1, label: 'Visible' },
            { value: 0, label: 'Invisible' },
          ]}
          value={Number(useFieldValue(form, 'user_visible'))}
          onChange={(chosen) => form.set({ user_visible: !!chosen })}
        />
      </LabelledField>
      <LabelledField label={text('profilParam:categories')}>
        <SelectMultiCategoryPage
          isSearchable
          value={useFieldValue(form, 'categories')}
          setValue={(categories) => form.set({ categories })}
        />
      </LabelledField>
    </>
  );
}
