import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { FlatList, type ListRenderItem, StyleSheet, View } from 'react-native';
import type { Story } from '@/core/records/stories';
import { column, space, wp } from '@/core/theme/size';
import { EmptyState } from '@/core/ui/EmptyState';
import { FailedState } from '@/core/ui/FailedState';
import { withErrorBoundary } from '@/core/ui/ErrorBoundary';
import { Loading } from '@/core/ui/Loading';
import { Separator } from '@/core/ui/Separator';
import { useRowTapGuard } from '@/core/ui/useAccidentalTapGuard';
import { useRefreshByUser } from '@/core/ui/useRefreshByUser';
import { useInLanguage } from '@/i18n/i18n';
import { useUserStories } from '../useStories';
import { MyStoryCard } from './MyStoryCard';

const idOf = ({ story_id }: Story) => story_id;
const keyOf = (story: Story) => String(idOf(story));
const renderItem: ListRenderItem<Story> = ({ item }) => <MyStoryCard story={item} />;
const Line = () => (
  <View style={styles.line}>
    <Separator />
  </View>
);

/** The user's own stories. */
export function MyStories() {
  const inLanguage = useInLanguage();
  const { data, isError, isFetching, refetch } = useUserStories();
  // Somebody may have seen a story while the user was watching it.
  useFocusEffect(useCallback(() => void refetch({ cancelRefetch: false }), [refetch]));
  const { isRefetchingByUser, refreshControl } = useRefreshByUser(refetch);
  const tapGuard = useRowTapGuard(data?.map(idOf) ?? []); // the dialog of the delete buttons names no story
  if (!data) return isError ? <FailedState onRetry={() => void refetch()} /> : <Loading />;
  return (
    <View {...tapGuard}>
      <FlatList
        data={data}
        keyExtractor={keyOf}
        renderItem={withErrorBoundary(renderItem)}
        ItemSeparatorComponent={Line}
        showsVerticalScrollIndicator={false}
        refreshControl={refreshControl}
        ListEmptyComponent={
          isFetching && !isRefetchingByUser ? (
            <Loading /> // the user may just have published the first story
          ) : (
            <EmptyState
              icon={{ name: 'image' }}
              title={inLanguage('Aucun status disponible.', 'No story available.')}
              text={inLanguage(
                'Partager vos statuts avec vos potes et vos fans.',
                'Share your stories with your buddies and fans.',
              )}
            />
          )
        }
        contentContainerStyle={styles.content}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { ...column, flexGrow: 1, paddingBottom: space.l },
  line: { marginLeft: wp(70) },
});
