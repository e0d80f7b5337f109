import type { InfiniteData, UseInfiniteQueryResult } from '@tanstack/react-query';
import { type ReactElement, type Ref, useEffect, useRef } from 'react';
import { FlatList, type FlatListProps, type ListRenderItem, StyleSheet } from 'react-native';
import { RESTORED_FROM_DISK } from '../cache/persistedQuery';
import type { PageResult } from '../records/page';
import { uniqueBy } from '../records/uniqueBy';
import { FailedState } from './FailedState';
import { withErrorBoundary } from './RowErrorBoundary';
import { Loading } from './Loading';
import { useLatest } from './useLatest';
import { useRefreshByUser } from './useRefreshByUser';

type Props<Row> = Omit<FlatListProps<Row>, 'data' | 'keyExtractor' | 'onEndReached' | 'renderItem'> & {
  query: UseInfiniteQueryResult<InfiniteData<PageResult<Row>>>;
  /** Stands outside the component, as `renderItem` does. */
  idOf: (row: Row) => number;
  /** A row that can't be drawn is left out. */
  renderItem: ListRenderItem<Row>;
  /** Shown in place of a list without rows. */
  empty: ReactElement | null;
  /** What a pull loads again, where that is more than the list. */
  refresh?: () => Promise<unknown>;
  /** Shows the spinner of a pull for a reload that began otherwise. */
  isReloading?: boolean;
  /** What the end of the list does while there is a further page and no load runs, if not simply ask for it. */
  onEnd?: () => void;
  /** While it is false, the end waits. */
  canGoOn?: boolean;
  /** Under the rows for as long as there is a further page, in place of a spinner while that one loads. */
  more?: ReactElement;
  /** Said while pages load. */
  loadingText?: string;
  /** `SheetList`, in a sheet. */
  List?: typeof FlatList;
  ref?: Ref<FlatList<Row>>;
};

/** Else each draw of the list draws all its rows again. React Native's types lack it. */
const rowsStay = { strictMode: true };

/** The next page is asked for so many screens ahead. */
const SCREENS_AHEAD = 0.5;

/** Pages shift between two loads: a repeated row keeps its first place and its latest content. */
export function uniqueRows<Row>(pages: PageResult<Row>[], idOf: (row: Row) => number): Row[] {
  return uniqueBy(
    pages.flatMap(({ data }) => data),
    idOf,
  );
}

/**
 * A list tells of its end once for each length. Whoever still stands there after a load that has not made it longer,
 * such as a reload or a page of which nothing is new, would wait for ever: so it goes on by itself. The back end's pages
 * have shifted since the last run: what that has left is not gone on with, but begun anew.
 */
function useEnd<Row>({ query, idOf, onEnd, canGoOn }: Omit<Props<Row>, 'renderItem' | 'empty'>, rows: Row[]) {
  const { data, dataUpdatedAt, hasNextPage, isFetching, isError, fetchNextPage, refetch } = query;
  const pages = data?.pages ?? [];
  const goOn = useLatest(onEnd ?? (dataUpdatedAt === RESTORED_FROM_DISK ? refetch : fetchNextPage));
  const reachedAt = useRef<number>(undefined);
  const isAtRest = hasNextPage && !isFetching && canGoOn;
  const hasNothingNew = rows.length === uniqueRows(pages.slice(0, -1), idOf).length;
  useEffect(() => {
    if (isAtRest && !isError && (hasNothingNew || reachedAt.current === rows.length)) void goOn.current();
  }, [isAtRest, isError, hasNothingNew, rows.length, pages.length, dataUpdatedAt, goOn]);
  const reachEnd = useLatest(() => {
    reachedAt.current = rows.length;
    if (isAtRest) void goOn.current();
  });
  return () => reachEnd.current();
}

/**
 * A list that loads page by page, from the first wait to the last page, with its failures and pull to refresh.
 *
 *     const query = useInfiniteQuery({ queryKey, queryFn, ...fromPageOne });
 *     <PagedList query={query} idOf={idOf} renderItem={renderItem} empty={<NoBookmarks />} />
 */
export function PagedList<Row>({
  query,
  idOf,
  renderItem,
  empty,
  refresh,
  isReloading = false,
  onEnd,
  canGoOn = true,
  more,
  loadingText,
  List = FlatList,
  contentContainerStyle,
  ...list
}: Props<Row>) {
  const { data, errorUpdateCount, isFetching, isFetchingNextPage, hasNextPage, refetch } = query;
  const hasStopped = query.dataUpdatedAt === RESTORED_FROM_DISK ? query.isError : query.isFetchNextPageError;
  const { refreshControl } = useRefreshByUser(refresh ?? refetch, isReloading);
  const rows = uniqueRows(data?.pages ?? [], idOf);
  const reachEnd = useEnd({ query, idOf, onEnd, canGoOn }, rows);
  // Whoever asks again, also by the clock, takes the way to do so from nobody.
  const waiting =
    errorUpdateCount > 0 ? (
      <FailedState onRetry={() => void refetch()} isRetrying={isFetching} />
    ) : (
      <Loading text={loadingText} />
    );
  if (!data && !list.ListHeaderComponent) return waiting; // a header does not wait for the rows

  return (
    <List
      {...rowsStay}
      data={rows}
      renderItem={withErrorBoundary(renderItem)}
      keyExtractor={(row) => String(idOf(row))}
      onEndReached={hasStopped ? null : reachEnd} // what failed waits to be asked for again
      onEndReachedThreshold={SCREENS_AHEAD}
      refreshControl={refreshControl}
      ListEmptyComponent={!data ? waiting : hasNextPage ? null : empty}
      ListFooterComponent={
        isFetchingNextPage ? (
          (more ?? <Loading text={loadingText} />)
        ) : !hasNextPage ? null : hasStopped ? (
          <FailedState onRetry={reachEnd} isRetrying={isFetching} />
        ) : (
          more
        )
      }
      contentContainerStyle={[styles.content, contentContainerStyle]}
      {...list}
    />
  );
}

const styles = StyleSheet.create({ content: { flexGrow: 1 } });
