import { type RouteProp, useRoute } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { type FlatList, type ListRenderItem, StyleSheet } from 'react-native';
import { PeopleSearch } from '@/audience/lists/PeopleSearch';
import { isGoneOrForbidden } from '@/core/api/ApiFailure';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { RouteParams } from '@/core/navigation/routes';
import type { AgoraMember } from '@/core/records/agoras';
import { space } from '@/core/theme/size';
import { PagedListWithButtons } from '@/core/ui/PagedListWithButtons';
import { EmptyState } from '@/core/ui/EmptyState';
import { KeyboardSpace } from '@/core/ui/keyboard';
import { Screen } from '@/core/ui/Screen';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import { UnavailableAgora } from '../detail/UnavailableAgora';
import { hasAsked, isAdministrator, isMember } from '../membershipState';
import { useAgora } from '../queries';
import { AgoraHeader } from './AgoraHeader';
import { memberRows } from './PeopleList';
import { rowId, useMembersAndRequests } from './useMembersAndRequests';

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
  const { people, query } = useMembersAndRequests(ago_id, search, isAdministrator(agora?.membership_status));
  const { renderItem: renderMember, ...listProps } = memberRows(agora);

  const firstRequest = people.find(({ pivot }) => hasAsked(pivot));
  const firstMember = people.find(({ pivot }) => isMember(pivot));
  const renderItem: ListRenderItem<AgoraMember> = (info) => (
    <>
      {info.item === firstRequest && (
        <SectionTitle title={text('membersListAgora:requestToParticipate')} count={agora?.pending_users_count} />
      )}
      {info.item === firstMember && (
        <SectionTitle title={text('membersListAgora:memberList')} count={agora?.users_count} />
      )}
      {renderMember(info)}
    </>
  );

  const startSearch = (typed: string) => {
    setSearch(typed);
    list.current?.scrollToOffset({ offset: 0, animated: false });
  };

  return (
    <>
      <PeopleSearch search={search} onSearch={startSearch} />
      <PagedListWithButtons
        ref={list}
        query={query}
        idOf={rowId}
        {...listProps}
        renderItem={renderItem}
        loadingText={inLanguage(`Chargement des participants de ${ago_title}`, `Loading ${ago_title} participants...`)}
        empty={
          <EmptyState icon={{ name: 'users' }} text={inLanguage('Aucune membre disponible', 'No members available')} />
        }
      />
      <KeyboardSpace />
    </>
  );
}

function SectionTitle({ title, count }: { title: string; count: number | undefined }) {
  return (
    <Text role="heading" type="lead" weight="700" style={styles.title}>
      {count === undefined ? title : `${title} (${count})`}
    </Text>
  );
}

const styles = StyleSheet.create({
  title: { marginHorizontal: space.screenEdge, marginTop: space.l },
});
