import type { PageRole } from '@/core/records/pages';
import { Dropdown } from '@/core/ui/Dropdown';
import { CategoryIcon } from '@/core/ui/pickers/CategoryIcon';
import { useInLanguage } from '@/i18n/i18n';

type Props = { value: PageRole | undefined; setValue: (role: PageRole) => void };

export function SelectRoleAdminPage({ value, setValue }: Props) {
  const inLanguage = useInLanguage();
  const roles: { value: PageRole; label: string }[] = [
    { value: 'OWNER', label: inLanguage('Propriétaire', 'Owner') },
    { value: 'ADMIN', label: inLanguage('Adminitrateur', 'Administrator') },
    { value: 'MODERATOR', label: inLanguage('Moderateur', 'Moderator') },
  ];
  return (
    <Dropdown
      placeholder={inLanguage('Selectionnez un role', 'Selected a role')}
      boxText={roles.find((role) => role.value === value)?.label}
      choices={roles.map((role) => ({ ...role, before: <CategoryIcon /> }))}
      hidesSelected
      value={value}
      onChange={setValue}
    />
  );
}
