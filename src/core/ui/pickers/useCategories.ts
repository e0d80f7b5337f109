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

/**
 * What a page can be, as last loaded. Whoever shows the list loads it again; a failure leaves what was there. Where
 * nothing was, `missing` is for `MissingCategories`.
 */
export function useCategories() {
  const load = useQuery({ queryKey: pageCategoryKeys.all, queryFn: loadCategories, retry: false });
  const stored = useStored(storage.categoriesPage) ?? [];
  const isMissing = stored.length === 0 && !load.isSuccess;
  return { stored, missing: isMissing && { hasFailed: !load.isFetching, onRetry: () => void load.refetch() } };
}
