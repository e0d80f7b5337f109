import { useEffect } from 'react';
import { pageCategories, usePersistedList } from '../../cache/persistedLists';
import { useInLanguage, useLanguage, useText } from '@/i18n/i18n';
import { Dropdown } from '../Dropdown';
import { sortCategories, offeredCategories } from './categories';
import { CategoryIcon } from './CategoryIcon';
import { MissingList } from './MissingList';

type Props = {
  /** A `cat_id`. */
  value: number | undefined;
  setValue: (cat_id: number) => void;
  /** The name for screen readers, if a form has several of these pickers. */
  label?: string;
};

/** The position of the category that is selected at first. */
const DEFAULT_INDEX = 1;

/** Selects one page category. If the value isn't in the list, it selects the default when the list has loaded. */
export function SelectCategoryPage({ value, setValue, label }: Props) {
  const text = useText();
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const { rows: stored, missing } = usePersistedList(pageCategories);
  const offered = sortCategories(offeredCategories(stored, language), language);
  const chosen = offered.find((category) => category.value === value);
  const defaultValue = chosen ? undefined : offered[DEFAULT_INDEX]?.value;
  useEffect(() => {
    if (defaultValue) setValue(defaultValue);
  }, [defaultValue, setValue]);

  if (missing) return <MissingList {...missing} />;
  return (
    <Dropdown
      label={label ?? text('profilParam:category')}
      placeholder={inLanguage('Sélectionnez une catégorie', 'Select a category')}
      search={text('profilParam:search')}
      boxText={chosen?.label}
      choices={offered.map((category) => ({ ...category, before: <CategoryIcon /> }))}
      hidesSelected
      value={value}
      onChange={setValue}
    />
  );
}
