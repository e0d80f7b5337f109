import { useEffect } from 'react';
import { pageCategories, usePersistedList } from '../../cache/persistedLists';
import { useInLanguage, useLanguage, useText } from '@/i18n/i18n';
import { Dropdown } from '../Dropdown';
import { byLabel, offeredCategories } from './categories';
import { CategoryIcon } from './CategoryIcon';
import { MissingList } from './MissingList';

type Props = {
  /** A `cat_id`. */
  value: number | undefined;
  setValue: (cat_id: number) => void;
  /** Names it for screen readers, where there are several. */
  label?: string;
};

/** One category of pages. Given none that is in the list, it chooses the second as soon as there is one. */
export function SelectCategoryPage({ value, setValue, label }: Props) {
  const text = useText();
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const { rows: stored, missing } = usePersistedList(pageCategories);
  const offered = byLabel(offeredCategories(stored, language), language);
  const chosen = offered.find((category) => category.value === value);
  const proposed = chosen ? undefined : offered[1]?.value;
  useEffect(() => {
    if (proposed) setValue(proposed);
  }, [proposed, setValue]);

  if (missing) return <MissingList {...missing} />;
  return (
    <Dropdown
      label={label ?? text('profilParam:category')}
      placeholder={inLanguage('Sélectionnez une catégorie', 'Select a category')}
      search={text('profilParam:search')}
      text={chosen?.label}
      choices={offered.map((category) => ({ ...category, before: <CategoryIcon /> }))}
      withoutChosen
      value={value}
      onChange={setValue}
    />
  );
}
