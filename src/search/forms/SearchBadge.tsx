import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { BadgeInputbadge } from '@/core/people/BadgeInputbadge';
import { space } from '@/core/theme/size';
import { DropDownOneCountry } from '@/core/ui/pickers/DropDownOneCountry';
import { SelectMultiCategoryPage } from '@/core/ui/pickers/SelectMultiCategoryPage';
import { useInLanguage, useText } from '@/i18n/i18n';
import { searchBadge } from '../api';
import { renderPerson } from '../cards/userRows';
import { BadgeInputField } from './BadgeInputField';
import {
  type BadgeCriterion,
  type Criteria,
  fieldsOf,
  firstCriteria,
  hasAllRows,
  defaultBadge,
  withNextRows,
  withBadge,
} from './criteria';
import { AddRowButton, CriterionRow, RemoveRowButton } from './CriterionRow';
import { DropDownGender } from './DropDownGender';
import { SearchForm } from './SearchForm';

/** Searches people by their badges, gender, country and categories. */
export function SearchBadge() {
  const text = useText();
  const inLanguage = useInLanguage();
  const [criteria, setCriteria] = useState(firstCriteria);
  const { badges, gender, country, categories } = criteria;
  const change = (changes: Partial<Criteria>) => setCriteria((before) => ({ ...before, ...changes }));
  /** Shows the next row, and each removed row that follows a visible one. */
  const addRows = () => setCriteria(withNextRows);
  const removeButton = (name: string, row: keyof Criteria) => (
    <RemoveRowButton name={name} onPress={() => change({ [row]: undefined })} />
  );

  const badgeRow = (badge: BadgeCriterion, index: number) => {
    const name = `Badge ${index + 1}`;
    const setBadge = (next: BadgeCriterion) => setCriteria((before) => withBadge(before, index, next));
    const removeRow = () => setBadge({ field: badge.field }); // a row without a badge isn't shown
    const button =
      index === 0 ? (
        <AddRowButton isFull={hasAllRows(criteria)} onPress={addRows} />
      ) : (
        <RemoveRowButton name={name} onPress={removeRow} />
      );
    return (
      <CriterionRow key={index} button={button}>
        <BadgeInput name={name} badge={badge} setBadge={setBadge} />
      </CriterionRow>
    );
  };

  return (
    <SearchForm
      title={text('searchFriendInput:searchByBadge')}
      find={(signal) => searchBadge(fieldsOf(criteria), signal)}
      unit={(count) => inLanguage(count === 1 ? 'personne' : 'personnes', 'people')}
      renderItem={renderPerson}
    >
      {badges.map((badge, index) => (badge.value ? badgeRow(badge, index) : null))}
      {gender && (
        <CriterionRow button={removeButton(inLanguage('Genre', 'Gender'), 'gender')}>
          <DropDownGender gender={gender} setGender={(next) => change({ gender: next })} />
        </CriterionRow>
      )}
      {country !== undefined && (
        <CriterionRow button={removeButton(inLanguage('Pays', 'Country'), 'country')}>
          <DropDownOneCountry countryValue={country} setCountryValue={(next) => change({ country: next })} />
        </CriterionRow>
      )}
      {categories && (
        <CriterionRow button={removeButton(text('profilParam:categories'), 'categories')}>
          <SelectMultiCategoryPage value={categories} setValue={(next) => change({ categories: next })} />
        </CriterionRow>
      )}
    </SearchForm>
  );
}

type BadgeProps = { name: string; badge: BadgeCriterion; setBadge: (badge: BadgeCriterion) => void };

function BadgeInput({ name, badge: { field, value }, setBadge }: BadgeProps) {
  const isSideBySide = useWindowDimensions().fontScale <= 1; // with larger text, the two dropdowns are stacked
  return (
    <View style={[styles.dropdowns, isSideBySide && styles.sideBySide]}>
      <BadgeInputField
        label={name}
        field={field}
        setField={(next) => next !== field && setBadge(defaultBadge(next))}
        isHalfWidth={isSideBySide}
        style={isSideBySide && styles.family}
      />
      <BadgeInputbadge
        field={field}
        badgeValue={value}
        setBadgeValue={(next) => setBadge({ field, value: next })}
        isHalfWidth={isSideBySide}
        style={isSideBySide && styles.badge}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  dropdowns: { gap: space.xs },
  sideBySide: { flexDirection: 'row' },
  // The names of the badges are longer than those of the families.
  family: { width: '46%' },
  badge: { flex: 1 },
});
