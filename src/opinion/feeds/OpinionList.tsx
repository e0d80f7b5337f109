import type { ReactElement, Ref } from 'react';
import { type FlatList, Keyboard, type ScrollViewProps, StyleSheet, View } from 'react-native';
import { renderCommentScroll } from '@/comments/input/renderCommentScroll';
import { RESTORED_FROM_DISK } from '@/core/cache/persistedQuery';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { CardSeparator } from '@/core/ui/CardSeparator';
import { ErrorBoundary } from '@/core/ui/ErrorBoundary';
import { ListCell } from '@/core/ui/ListCell';
import { OfflineBadge } from '@/core/ui/OfflineBadge';
import { PagedList } from '@/core/ui/PagedList';
import { Spinner } from '@/core/ui/Spinner';
import { Text } from '@/core/ui/Text';
import { useIsOnline } from '@/core/ui/useIsOnline';
import { useText } from '@/i18n/i18n';
import { type CardSetting, OpinionCard } from '../card/Opinion';
import { type ListOfOpinions, type OpinionRow, useListedOpinion } from './useOpinionList';

type Props = Omit<CardSetting, 'isDetail' | 'isRow'> & {
  list: ListOfOpinions;
  /** Scrolls with the rows. It is also shown while they load. */
  header?: ReactElement;
  empty: ReactElement | null;
  loadingText?: string;
  /** Called by pull to refresh. By default, the list is reloaded. */
  refresh?: () => Promise<unknown>;
  isReloading?: boolean;
  onScroll?: ScrollViewProps['onScroll'];
  ref?: Ref<FlatList<OpinionRow>>;
};

/** How many screens before the end the next page is requested. */
const SCREENS_AHEAD = 2;
/** At the end of stored rows the list is reloaded, which replaces them. So the user first reads them to the end. */
const AT_END = 0.1;

/** The server sets this value. It is checked, because a FlatList throws for a number like -1. */
const rowsPerBatch = (setting: unknown) =>
  Number.isInteger(setting) && Number(setting) > 0 ? Math.min(Number(setting), 30) : 5;

const idOf = ({ sond_id }: OpinionRow) => sond_id;

/**
 * Shows any list of opinion cards.
 *
 *     const list = useOpinionList(bookmarkKeys.bookmarks(me), fetchBookmarks);
 *     <OpinionList list={list} sourceFrom="Bookmark" empty={<NoBookmarks />} />
 */
export function OpinionList({ list, header, sourceFrom, role, isUserMuted, ...paged }: Props) {
  const { query, queryHash } = list;
  const batch = rowsPerBatch(useStored(storage.opinionSetting)?.setting_opinions_pagination);
  const isOnline = useIsOnline();

  const renderItem = ({ item }: { item: OpinionRow }) => (
    <ListedOpinion
      queryHash={queryHash}
      sond_id={item.sond_id}
      isRow
      sourceFrom={sourceFrom}
      role={role}
      isUserMuted={isUserMuted}
    />
  );
  return (
    <PagedList
      testID={`opinions-${sourceFrom}`}
      query={query}
      idOf={idOf}
      renderItem={renderItem}
      ListHeaderComponent={header}
      CellRendererComponent={ListCell}
      ItemSeparatorComponent={CardSeparator}
      moreFooter={<LoadingMore />}
      canLoadMore={isOnline}
      onEndReachedThreshold={query.dataUpdatedAt === RESTORED_FROM_DISK ? AT_END : SCREENS_AHEAD}
      windowSize={7}
      initialNumToRender={batch}
      maxToRenderPerBatch={batch}
      updateCellsBatchingPeriod={300}
      renderScrollComponent={renderCommentScroll}
      keyboardShouldPersistTaps="handled"
      onScrollBeginDrag={Keyboard.dismiss}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={styles.content}
      {...paged}
    />
  );
}

export function ListedOpinion({ queryHash, sond_id, ...setting }: CardSetting & OpinionRow & { queryHash: string }) {
  const opinion = useListedOpinion(queryHash, sond_id);
  return <ErrorBoundary resetKey={opinion}>{opinion && <OpinionCard opinion={opinion} {...setting} />}</ErrorBoundary>;
}

function LoadingMore() {
  const label = useText()('opinion:loadingOpinions');
  const { quiet } = useTheme();
  return (
    <View style={styles.more}>
      <Spinner label={label} />
      <Text aria-hidden type="label" color={quiet}>
        {label}
      </Text>
      <OfflineBadge />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { paddingBottom: space.xl },
  more: { alignItems: 'center', gap: space.s, padding: space.l },
});
