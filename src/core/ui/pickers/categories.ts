import type { Language } from '@/i18n/texts';
import { isId } from '../../api/checks';
import type { PageCategory } from '../../records/pages';

export type Category = { value: number; label: string };

/** Those of the stored list that can be shown and sent, in its order. A name in the other language beats none. */
export const offeredCategories = (stored: PageCategory[], language: Language): Category[] =>
  stored
    .map(({ cat_id, cat_name, cat_name_en }) => ({
      value: cat_id,
      label: language === 'en' ? cat_name_en || cat_name : cat_name || cat_name_en,
    }))
    .filter(({ value, label }) => isId(value) && typeof label === 'string');

export const byLabel = (categories: Category[], language: Language) =>
  [...categories].sort((a, b) => a.label.localeCompare(b.label, language));
