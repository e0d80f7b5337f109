import type { Civility } from '@/core/records/profile';
import { Dropdown } from '@/core/ui/Dropdown';
import type { Choice } from '@/core/ui/DropdownList';
import { useInLanguage } from '@/i18n/i18n';

type Props = { gender: Civility; setGender: (gender: Civility) => void };

export function DropDownGender({ gender, setGender }: Props) {
  const inLanguage = useInLanguage();
  const genders: Choice<Civility>[] = [
    { value: 'M', label: inLanguage('Homme', 'Men') },
    { value: 'F', label: inLanguage('Femme', 'Women') },
    { value: 'A', label: inLanguage('Autre', 'Other') },
  ];
  return (
    <Dropdown
      label={inLanguage('Genre', 'Gender')}
      choices={genders}
      hidesSelected
      value={gender}
      onChange={setGender}
    />
  );
}
