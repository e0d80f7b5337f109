import type { ReactElement } from 'react';
import { countedTab } from '@/core/ui/TabBarLabel';
import { createTopTabs } from '@/core/ui/topTabs';
import { useText } from '@/i18n/i18n';
import { Members } from './Members';
import { MembersPending } from './MembersPending';

type Props = { ago_id: number; memberCount: number; pendingCount: number };
type Tab = { name: 'Members' | 'Pending'; title: string; count: number; content: ReactElement };

const Tabs = createTopTabs();

export function AgoraMembersTabs({ ago_id, memberCount, pendingCount }: Props) {
  const text = useText();
  const tabs: Tab[] = [
    {
      name: 'Members',
      title: text(memberCount > 1 ? 'detailAgora:participants' : 'detailAgora:participant'),
      count: memberCount,
      content: <Members ago_id={ago_id} />,
    },
    {
      name: 'Pending',
      title: text(pendingCount > 1 ? 'detailAgora:requests' : 'detailAgora:request'),
      count: pendingCount,
      content: <MembersPending ago_id={ago_id} isTab />,
    },
  ];
  return (
    <Tabs.Navigator backBehavior="none">
      {tabs.map(({ name, title, count, content }) => (
        <Tabs.Screen key={name} name={name} options={countedTab(title, count)}>
          {() => content}
        </Tabs.Screen>
      ))}
    </Tabs.Navigator>
  );
}
