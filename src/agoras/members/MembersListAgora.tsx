import { type RouteProp, useRoute } from '@react-navigation/native';
import { useInfiniteQuery } from '@tanstack/react-query';
import { useRef, useState } from 'react';
import { type FlatList, type ListRenderItem, StyleSheet } from 'react-native';
import { PeopleSearch } from '@/audience/lists/PeopleSearch';
import { isGoneOrForbidden } from '@/core/api/ApiFailure';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { RouteParams } from '@/core/navigation/routes';
import { matchesName } from '@/core/people/person';
import type { AgoraMember } from '@/core/records/agoras';
import type { PageResult } from '@/core/records/page';
import { space } from '@/core/theme/size';
import { PagedListWithButtons } from '@/core/ui/PagedListWithButtons';
import { EmptyState } from '@/core/ui/EmptyState';
import { useWithRemovedRows } from '@/core/ui/removedRows';
import { Screen } from '@/core/ui/Screen';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import { UnavailableAgora } from '../detail/UnavailableAgora';
import { hasAsked, isAdministrator, isMember } from '../membershipState';
import { useAgora } from '../queries';
import { AgoraHeader } from './AgoraHeader';
import { membersAndRequestsQuery, requestsFirst } from './membersAndRequests';
import { memberRows } from './PeopleList';

/** For a moment after an approval, the list contains the answered request and the new member. */
const rowId = ({ user_id, pivot }: AgoraMember) => (hasAsked(pivot) ? -user_id : user_id);

/** Requests and members of one agora in one list. */
export function MembersListAgora() {
  const { params } = useRoute<RouteProp<RouteParams, 'MembersListAgora'>>();
  const { ago_id } = params;
  const { push } = useAppNavigation();
  const { data: agora, error } = useAgora(ago_id);
  if (isGoneOrForbidden(error)) return <UnavailableAgora />;
  return (
    <Screen>
      <AgoraHeader {...(agora ?? params)} onPress={() => push('DetailAgora', { ago_id })} />
      <MembersAndRequests key={ago_id} {...params} />
    </Screen>
  );
}

function MembersAndRequests({ ago_id, ago_title }: RouteParams['MembersListAgora']) {
  const text = useText();
  const inLanguage = useInLanguage();
  const [search, setSearch] = useState('');
  const list = useRef<FlatList<AgoraMember>>(null);
  const { data: agora } = useAgora(ago_id);
  const query = useInfiniteQuery(membersAndRequestsQuery(ago_id));
  const { renderItem: renderMember, ...listProps } = memberRows(agora);
  const withCount = (title: string, count: number | undefined) => (count === undefined ? title : `${title} (${count})`);
  const requestsTitle = withCount(text('membersListAgora:requestToParticipate'), agora?.pending_users_count);
  const membersTitle = withCount(text('membersListAgora:memberList'), agora?.users_count);

  const matchesSearch = matchesName(search);
  const isVisible = (person: AgoraMember) =>
    (isAdministrator(agora?.membership_status) || isMember(person.pivot)) && matchesSearch(person);
  const visiblePeople = (pages: PageResult<AgoraMember>[]) => requestsFirst(pages).filter(isVisible);
  const pages = query.data?.pages ?? [];
  const people = useWithRemovedRows(visiblePeople(pages), rowId, search);
  // `PagedList` loads the next page itself if the last one has added no rows.
  const countBeforeLastPage = visiblePeople(pages.slice(0, -1)).length;
  const data = query.data && {
    ...query.data,
    pages: [people.slice(0, countBeforeLastPage), people.slice(countBeforeLastPage)].map((rows) => ({ data: rows })),
  };

  // Each title is shown above the first person of its section.
  const titles = new Map([
    [people.find(({ pivot }) => hasAsked(pivot)), requestsTitle],
    [people.find(({ pivot }) => isMember(pivot)), membersTitle],
  ]);
  const renderItem: ListRenderItem<AgoraMember> = (info) => (
    <>
      {titles.has(info.item) && (
        <Text role="heading" type="lead" weight="700" style={styles.title}>
          {titles.get(info.item)}
        </Text>
      )}
      {renderMember(info)}
    </>
  );

  const startSearch = (text: string) => {
    setSearch(text);
    list.current?.scrollToOffset({ offset: 0, animated: false });
  };

  return (
    <>
      <PeopleSearch search={search} onSearch={startSearch} />
      <PagedListWithButtons
        ref={list}
        query={{ ...query, data } as typeof query} // the list loads more pages until a row matches the search
        idOf={rowId}
        {...listProps}
        renderItem={renderItem}
        loadingText={inLanguage(`Chargement des participants de ${ago_title}`, `Loading ${ago_title} participants...`)}
        empty={
          <EmptyState icon={{ name: 'users' }} text={inLanguage('Aucune membre disponible', 'No members available')} />
        }
      />
    </>
  );
}

const styles = StyleSheet.create({
  title: { marginHorizontal: space.screenEdge, marginTop: space.l },
});
