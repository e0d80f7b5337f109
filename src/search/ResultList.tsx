import { useInfiniteQuery } from '@tanstack/react-query';
import { createContext, use } from 'react';
import { type ListRenderItem, StyleSheet, View } from 'react-native';
import { pagingOptions } from '@/core/api/pages';
import { searchKeys } from '@/core/cache/keys';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { EmptyState } from '@/core/ui/EmptyState';
import { PagedList } from '@/core/ui/PagedList';
import { useInLanguage } from '@/i18n/i18n';
import type { LoadResults, ResultKind } from './api';
import { MIN_LENGTH, reloadFailedTabCounts, reloadTabCounts } from './useSearch';

/** The searched text, whose results the tabs show. Empty before the first search. */
export const SearchTextContext = createContext('');

type Props<Row> = {
  kind: ResultKind;
  load: LoadResults<Row>;
  idOf: (row: Row) => number;
  renderItem: ListRenderItem<Row>;
  onEndReachedThreshold?: number;
};

/** The content of one tab. A new search starts with a new list, scrolled to the top. */
export function ResultList<Row>(props: Props<Row>) {
  const inLanguage = useInLanguage();
  const { fill } = useTheme();
  const search = use(SearchTextContext);
  return (
    <View style={[styles.tab, { backgroundColor: fill }]}>
      {search ? (
        <Results key={search} search={search} {...props} />
      ) : (
        <EmptyState
          text={inLanguage(
            `Saisissez au moins ${MIN_LENGTH} caractères, puis touchez la loupe.`,
            `Type at least ${MIN_LENGTH} characters, then tap the magnifier.`,
          )}
          style={styles.hint}
        />
      )}
    </View>
  );
}

function Results<Row>({ search, kind, load, ...list }: Props<Row> & { search: string }) {
  const inLanguage = useInLanguage();
  const query = useInfiniteQuery({
    queryKey: searchKeys.results(search, kind),
    queryFn: ({ pageParam, signal }) => {
      void reloadFailedTabCounts(search); // after a network failure, the tabs need their counts too
      return load(search, pageParam, signal);
    },
    ...pagingOptions,
    gcTime: 0, // a repeated search loads new results
    retry: false, // the list shows a retry button at once
  });
  return (
    <PagedList
      {...list}
      query={query}
      refresh={() => Promise.all([query.refetch(), reloadTabCounts(search)])}
      empty={<EmptyState icon={{ name: 'search' }} text={inLanguage('Aucun résultat', 'No result')} />}
      showsVerticalScrollIndicator={false}
      keyboardDismissMode="on-drag"
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.rows}
    />
  );
}

const styles = StyleSheet.create({
  tab: { flex: 1 },
  hint: { flex: 0, flexBasis: 'auto' }, // at the top, where the keyboard doesn't cover the text
  rows: { paddingBottom: space.xs },
});
