import { useEffect } from 'react';
import { Dropdown } from '@/core/ui/Dropdown';
import { MissingList } from '@/core/ui/pickers/MissingList';
import { useCountryList } from '@/core/ui/pickers/useCountryList';
import { useText } from '@/i18n/i18n';

type Props = { value: number | undefined; setValue: (ip_country_id: number) => void };

/** A dropdown for one country. If the loaded list lacks `value`, the back end's first country is selected. */
export function SelectCountry({ value, setValue }: Props) {
  const text = useText();
  const { offered, choices, missing } = useCountryList(); // `choices` are sorted by name, `offered` aren't
  const isOffered = offered.some(({ ip_country_id }) => ip_country_id === value);
  const proposed = isOffered ? undefined : offered[0]?.ip_country_id;
  useEffect(() => {
    if (proposed) setValue(proposed);
  }, [proposed, setValue]);

  if (missing) return <MissingList {...missing} />;
  return (
    <Dropdown
      label={text('profilParam:country')}
      boxText={choices.find((choice) => choice.value === value)?.label}
      choices={choices}
      hidesSelected
      value={value}
      onChange={setValue}
    />
  );
}
