import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/core/theme/size';
import { SelectCategoryPage } from '@/core/ui/pickers/SelectCategoryPage';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import { searchPagesByCategory } from '../api';
import { renderPage } from '../cards/userRows';
import { AddRowButton, CriterionRow, RemoveRowButton } from './CriterionRow';
import { SearchForm } from './SearchForm';

/** Null if the picker is hidden. */
type Slot = { cat_id?: number } | null;

/** Searches pages by one to three categories. */
export function SearchCategory() {
  const text = useText();
  const inLanguage = useInLanguage();
  const [slots, setSlots] = useState<Slot[]>([{}, null, null]);
  const setSlot = (index: number, slot: Slot) =>
    setSlots((before) => before.map((other, otherIndex) => (otherIndex === index ? slot : other)));
  const firstHidden = slots.indexOf(null);
  const categories = slots.map((slot) => slot?.cat_id);

  return (
    <SearchForm
      title={text('searchFriendInput:searchByCategory')}
      find={(signal) => searchPagesByCategory(categories, signal)}
      isBlank={!categories.some(Boolean)}
      unit={(count) => inLanguage(count === 1 ? 'page' : 'pages', 'page')}
      renderItem={renderPage}
    >
      {slots.map((slot, index) => {
        if (!slot) return null;
        const name = `${text('searchFriendInput:category')} ${index + 1}`;
        const button =
          index === 0 ? (
            <AddRowButton isFull={firstHidden < 0} onPress={() => setSlot(firstHidden, {})} />
          ) : (
            <RemoveRowButton name={name} onPress={() => setSlot(index, null)} />
          );
        return (
          <View key={index} style={styles.slot}>
            <Text aria-hidden type="label" weight="700">
              {name}
            </Text>
            <CriterionRow button={button}>
              <SelectCategoryPage label={name} value={slot.cat_id} setValue={(cat_id) => setSlot(index, { cat_id })} />
            </CriterionRow>
          </View>
        );
      })}
    </SearchForm>
  );
}

const styles = StyleSheet.create({ slot: { gap: space.xs } });
