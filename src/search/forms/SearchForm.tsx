import { useQuery } from '@tanstack/react-query';
import { type ReactNode, useId } from 'react';
import { FlatList, type ListRenderItem, StyleSheet, View } from 'react-native';
import { searchKeys } from '@/core/cache/keys';
import type { UserRow } from '@/core/records/profile';
import { column, space, textStyles } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { withErrorBoundary } from '@/core/ui/ErrorBoundary';
import { Screen } from '@/core/ui/Screen';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';

type Find<Row> = (signal: AbortSignal) => Promise<Row[]>;

/**
 * Searches only when `search` is called. The results are in the query cache, so that changes to a person reach them.
 * They leave the cache when the screen unmounts.
 */
function useResults<Row>(find: Find<Row>) {
  const { data, isFetching, refetch } = useQuery({
    queryKey: searchKeys.form(useId()),
    queryFn: ({ signal }) =>
      find(signal).catch((failure: unknown) => {
        showDefaultFailure(failure);
        throw failure;
      }),
    enabled: false,
    gcTime: 0,
    retry: false,
  });
  return { rows: data, isSearching: isFetching, search: () => void refetch({ cancelRefetch: false }) };
}

type Props<Row> = {
  title: string;
  /** The rows of criteria. */
  children: ReactNode;
  /** Searches with the current criteria. */
  find: Find<Row>;
  /** No criterion has been chosen yet. */
  isBlank?: boolean;
  /** The word after the number of results, such as "pages". */
  unit: (count: number) => string;
  renderItem: ListRenderItem<Row>;
};

const keyOf = ({ user_id }: UserRow) => String(user_id);

/**
 * A form with search criteria, above the results of the last successful search. The form scrolls with the results,
 * since a long form would leave no room for them.
 */
export function SearchForm<Row extends UserRow>({ title, children, find, isBlank, unit, renderItem }: Props<Row>) {
  const text = useText();
  const inLanguage = useInLanguage();
  const { colors, accent, fill } = useTheme();
  const { rows, isSearching, search } = useResults(find);

  const form = (
    <View style={[styles.form, { backgroundColor: colors.backgroundColor }]}>
      {children}
      <Button
        text={text('searchFriendInput:search')}
        disabled={isSearching} // shows a spinner
        inactive={isBlank}
        onPress={search}
        style={styles.button}
      />
      <View style={styles.outcome}>
        {rows && (
          <Text role="alert" weight="700" color={accent} style={styles.count}>
            {rows.length > 0 ? `${rows.length} ${unit(rows.length)}` : inLanguage('Aucun résultat', 'No result')}
          </Text>
        )}
      </View>
    </View>
  );

  return (
    <Screen title={title}>
      <FlatList
        data={rows}
        keyExtractor={keyOf}
        renderItem={withErrorBoundary(renderItem)}
        ListHeaderComponent={form}
        style={{ backgroundColor: rows?.length ? fill : colors.backgroundColor }}
        contentContainerStyle={styles.rows}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({
  form: { gap: space.s, paddingHorizontal: space.screenEdge, paddingVertical: space.m },
  button: { width: '60%', alignSelf: 'center' },
  outcome: { minHeight: textStyles.body.lineHeight },
  count: { textAlign: 'center' },
  rows: { ...column, paddingBottom: space.xs },
});
