import { useQuery } from '@tanstack/react-query';
import type { RouteName, RouteParams } from '@/core/navigation/routes';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { countedTab } from '@/core/ui/TabBarLabel';
import { createTopTabs } from '@/core/ui/topTabs';
import { useInLanguage } from '@/i18n/i18n';
import { type ListName, peopleIn } from '../audienceLists';
import { audienceQuery, mutedCountQuery } from '../queries';
import { AudienceList } from './AudienceList';
import { useVisiblePeople } from './useVisiblePeople';

type Tab = { name: RouteName; list: ListName; title: string; count?: number; onViewAll?: () => void };

const Tabs = createTopTabs();

function AudienceTabs({ user_id, tabs }: { user_id: number; tabs: Tab[] }) {
  const { data: lists } = useQuery(audienceQuery(user_id));
  const visibleIn = useVisiblePeople();
  return (
    <Tabs.Navigator backBehavior="none">
      {tabs.map(({ name, list, title, onViewAll, count }) => (
        <Tabs.Screen
          key={name}
          name={name}
          options={countedTab(title, count ?? (lists && visibleIn(list, peopleIn(lists, list)).length))}
        >
          {() => <AudienceList list={list} user_id={user_id} onViewAll={onViewAll} />}
        </Tabs.Screen>
      ))}
    </Tabs.Navigator>
  );
}

/** The lists of buddies, fans and people followed, for any user. */
export function AudienceStack({ user_id, user }: RouteParams['AudienceAllBuddies']) {
  const inLanguage = useInLanguage();
  const navigation = useAppNavigation();
  // `push`, since the same screen may be open for another user.
  const openAll = (name: `AudienceAll${'Buddies' | 'Fans' | 'FansOf'}`) => () =>
    navigation.push(name, { user_id, user });
  const tabs: Tab[] = [
    {
      name: 'AudienceBuddy',
      list: 'buddies',
      title: inLanguage('Potes', 'Buddies'),
      onViewAll: openAll('AudienceAllBuddies'),
    },
    { name: 'AudienceFan', list: 'fans', title: 'Fans', onViewAll: openAll('AudienceAllFans') },
    {
      name: 'AudienceFanOf',
      list: 'fan-of',
      title: inLanguage('Fan de', 'Fan of'),
      onViewAll: openAll('AudienceAllFansOf'),
    },
  ];
  return <AudienceTabs user_id={user_id} tabs={tabs} />;
}

/** Requests, blocked and muted people, only for the viewer. */
export function AudienceSecondStack({ user_id }: { user_id: number }) {
  const inLanguage = useInLanguage();
  const { data: muted } = useQuery(mutedCountQuery);
  const tabs: Tab[] = [
    { name: 'AudienceReceived', list: 'invite-received', title: inLanguage('Reçues', 'Received') },
    { name: 'AudienceSent', list: 'invite-sent', title: inLanguage('Envoyées', 'Sent') },
    { name: 'AudienceBlocked', list: 'blocked', title: inLanguage('Bloqué(s)', 'Blocked') },
    {
      name: 'AudienceMuted',
      list: 'muted',
      title: inLanguage(muted === 1 ? 'Masqué' : 'Masqués', 'Muted'),
      count: muted,
    },
  ];
  return <AudienceTabs user_id={user_id} tabs={tabs} />;
}
