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
  /** The `cat_id`s, in the order of selection. */
  value: number[];
  setValue: (cat_ids: number[]) => void;
  /** Adds a search field to the list. */
  isSearchable?: boolean;
};

/** Selects any number of page categories. */
export function SelectMultiCategoryPage({ value, setValue, isSearchable = false }: Props) {
  const text = useText();
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const { rows: stored, missing } = usePersistedList(pageCategories);
  // A selected category keeps its chip even if a newer list lacks it. Otherwise the user couldn't remove it.
  const [tapped, setTapped] = useState<PageCategory[]>([]);
  const selectable = offeredCategories([...stored, ...tapped], language);
  const chosen = value.flatMap((id) => selectable.find((category) => category.value === id) ?? []);

  const toggle = (id: number) => {
    setTapped([...tapped, ...stored.filter(({ cat_id }) => cat_id === id)]);
    setValue(value.includes(id) ? value.filter((other) => other !== id) : [...value, id]);
  };
  const count = `${value.length} ${inLanguage('categories selectionnée', 'categories selected')}`;
  const showsCount = value.length > 0 || tapped.length > 0; // also "0 categories", after the last one was removed

  if (missing) return <MissingList {...missing} />;
  return (
    <View style={styles.picker}>
      <Dropdown
        label={text('profilParam:categories')}
        placeholder={inLanguage('Sélectionnez une catégorie', 'Select a category')}
        search={isSearchable ? text('profilParam:search') : undefined}
        boxText={showsCount ? count : undefined}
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
