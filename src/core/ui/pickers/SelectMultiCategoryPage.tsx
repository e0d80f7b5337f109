import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { pageCategories, usePersistedList } from '../../cache/persistedLists';
import { useInLanguage, useLanguage, useText } from '@/i18n/i18n';
import type { PageCategory } from '../../records/pages';
import { space } from '../../theme/size';
import { Chip } from '../Chip';
import { Dropdown } from '../Dropdown';
import { offeredCategories } from './categories';
import { CategoryIcon } from './CategoryIcon';
import { MissingList } from './MissingList';

type Props = {
  /** The `cat_id`s, in the order chosen. Those that are there from the start get their chips too. */
  value: number[];
  setValue: (cat_ids: number[]) => void;
  /** The open list has a field that narrows it. */
  isSearchable?: boolean;
};

/** Any number of categories of pages. */
export function SelectMultiCategoryPage({ value, setValue, isSearchable = false }: Props) {
  const text = useText();
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const { rows: stored, missing } = usePersistedList(pageCategories);
  // A chosen category keeps its chip when a newer list lacks it: otherwise it could not be taken out.
  const [tapped, setTapped] = useState<PageCategory[]>([]);
  const known = offeredCategories([...stored, ...tapped], language);
  const chosen = value.flatMap((id) => known.find((category) => category.value === id) ?? []);

  const toggle = (id: number) => {
    setTapped([...tapped, ...stored.filter(({ cat_id }) => cat_id === id)]);
    setValue(value.includes(id) ? value.filter((other) => other !== id) : [...value, id]);
  };
  const count = `${value.length} ${inLanguage('categories selectionnée', 'categories selected')}`;

  if (missing) return <MissingList {...missing} />;
  return (
    <View style={styles.picker}>
      <Dropdown
        label={text('profilParam:categories')}
        placeholder={inLanguage('Sélectionnez une catégorie', 'Select a category')}
        search={isSearchable ? text('profilParam:search') : undefined}
        text={value.length > 0 || tapped.length > 0 ? count : undefined}
        choices={offeredCategories(stored, language).map((category) => ({ ...category, before: <CategoryIcon /> }))}
        value={value}
        onChange={toggle}
      />
      {chosen.length > 0 && (
        <View style={styles.chips}>
          {chosen.map(({ value: id, label }) => (
            <Chip key={id} text={label} before={<CategoryIcon />} onRemove={() => toggle(id)} />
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
