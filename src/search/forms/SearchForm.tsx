import { useQuery } from '@tanstack/react-query';
import { type ReactNode, useId } from 'react';
import { FlatList, type ListRenderItem, StyleSheet, View } from 'react-native';
import { searchKeys } from '@/core/cache/keys';
import type { UserRow } from '@/core/records/profile';
import { space, type } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { withErrorBoundary } from '@/core/ui/RowErrorBoundary';
import { Screen } from '@/core/ui/Screen';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';

type Find<Row> = (signal: AbortSignal) => Promise<Row[]>;

/** Searches only when asked to. The rows lie in the cache, where changes reach them, and go with the screen. */
function useFound<Row>(find: Find<Row>) {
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
  /** By the criteria as they stand. */
  find: Find<Row>;
  /** There is nothing to search by yet. */
  isBlank?: boolean;
  /** What is counted, after a number above 0. */
  unit: (count: number) => string;
  renderItem: ListRenderItem<Row>;
};

const keyOf = ({ user_id }: UserRow) => String(user_id);

/**
 * Criteria, a button, and all that the last successful search has found. The form scrolls with the rows: a long one
 * would leave them no room.
 */
export function SearchForm<Row extends UserRow>({ title, children, find, isBlank, unit, renderItem }: Props<Row>) {
  const say = useText();
  const inLanguage = useInLanguage();
  const { colors, accent, fill } = useTheme();
  const { rows, isSearching, search } = useFound(find);

  const form = (
    <View style={[styles.form, { backgroundColor: colors.backgroundColor }]}>
      {children}
      <Button
        text={say('searchFriendInput:search')}
        disabled={isSearching}
        faint={isBlank}
        onPress={search}
        style={styles.button}
      />
      <View aria-live="polite" style={styles.outcome}>
        {rows && (
          <Text weight="700" color={accent} style={styles.count}>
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
  outcome: { minHeight: type.body.lineHeight },
  count: { textAlign: 'center' },
  rows: { paddingBottom: space.xs },
});
