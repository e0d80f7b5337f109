import { useState } from 'react';
import { SelectCategoryPage } from '@/core/ui/pickers/SelectCategoryPage';
import { SelectMultiCategoryPage } from '@/core/ui/pickers/SelectMultiCategoryPage';
import { Section } from './Section';

export function Searching() {
  const [category, setCategory] = useState<number>();
  const [categories, setCategories] = useState([3, 1]);
  return (
    <Section title="SelectCategoryPage, SelectMultiCategoryPage">
      <SelectCategoryPage value={category} setValue={setCategory} />
      <SelectMultiCategoryPage value={categories} setValue={setCategories} isSearchable />
    </Section>
  );
}
