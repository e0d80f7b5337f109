import type { InfiniteData, UseInfiniteQueryResult } from '@tanstack/react-query';
import { type ReactElement, type Ref, useEffect } from 'react';
import { FlatList, type FlatListProps, type ListRenderItem, StyleSheet } from 'react-native';
import type { PageResult } from '../records/page';
import { uniqueBy } from '../records/uniqueBy';
import { FailedState } from './FailedState';
import { guarded } from './GuardedRow';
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
  /** Under the rows for as long as there is a further page, in place of a spinner while that one loads. */
  more?: ReactElement;
  /** Said while pages load. */
  loadingText?: string;
  /** `SheetList`, in a sheet. */
  List?: typeof FlatList;
  ref?: Ref<FlatList<Row>>;
};

/** Pages shift between two loads: a repeated row keeps its first place and its latest content. */
export function uniqueRows<Row>(pages: PageResult<Row>[], idOf: (row: Row) => number): Row[] {
  return uniqueBy(
    pages.flatMap(({ data }) => data),
    idOf,
  );
}

/** A list asks for more when it has grown, and a page of which nothing is new has not made it grow. */
function useOnPastNothingNew<Row>({ query, idOf, onEnd }: Pick<Props<Row>, 'query' | 'idOf' | 'onEnd'>, rows: Row[]) {
  const { data, hasNextPage, isFetching, isError, fetchNextPage } = query;
  const goOn = useLatest(onEnd ?? fetchNextPage);
  const pages = data?.pages ?? [];
  const isAtRest = hasNextPage && !isFetching && !isError;
  const isStuck = isAtRest && rows.length === uniqueRows(pages.slice(0, -1), idOf).length;
  useEffect(() => {
    if (isStuck) void goOn.current();
  }, [isStuck, pages.length, goOn]);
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
  more,
  loadingText,
  List = FlatList,
  contentContainerStyle,
  ...list
}: Props<Row>) {
  const { data, isError, isFetching, isFetchingNextPage, isFetchNextPageError, hasNextPage, fetchNextPage, refetch } =
    query;
  const { refreshControl } = useRefreshByUser(refresh ?? refetch, isReloading);
  const rows = uniqueRows(data?.pages ?? [], idOf);
  useOnPastNothingNew({ query, idOf, onEnd }, rows);
  const waiting = isError ? <FailedState onRetry={() => void refetch()} /> : <Loading text={loadingText} />;
  if (!data && !list.ListHeaderComponent) return waiting; // a header does not wait for the rows

  const loadMore = () => {
    if (hasNextPage && !isFetching) void (onEnd ?? fetchNextPage)();
  };
  return (
    <List
      data={rows}
      renderItem={guarded(renderItem)}
      keyExtractor={(row) => String(idOf(row))}
      onEndReached={isFetchNextPageError ? null : loadMore} // what failed waits to be asked for again
      refreshControl={refreshControl}
      ListEmptyComponent={!data ? waiting : hasNextPage ? null : empty}
      ListFooterComponent={
        isFetchingNextPage ? (
          (more ?? <Loading text={loadingText} />)
        ) : isFetchNextPageError ? (
          <FailedState onRetry={loadMore} />
        ) : hasNextPage ? (
          more
        ) : null
      }
      contentContainerStyle={[styles.content, contentContainerStyle]}
      {...list}
    />
  );
}

const styles = StyleSheet.create({ content: { flexGrow: 1 } });
