import { useQuery } from '@tanstack/react-query';
import { call } from '../../api/call';
import { rowsOf } from '../../api/checks';
import { pageCategoryKeys } from '../../cache/keys';
import type { PageCategory } from '../../records/pages';
import { storage } from '../../storage/storage';
import { useStored } from '../../storage/useStored';

async function loadCategories() {
  const { data } = await call<{ data: PageCategory[] }>('api/page_categories');
  storage.categoriesPage.set(rowsOf(data));
  return null;
}

/** What a page can be, as last loaded. Whoever shows the list loads it again; a failure leaves what was there. */
export function useCategories(): PageCategory[] {
  useQuery({ queryKey: pageCategoryKeys.all, queryFn: loadCategories, retry: false });
  return useStored(storage.categoriesPage) ?? [];
}
