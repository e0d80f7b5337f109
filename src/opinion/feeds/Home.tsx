import { type RouteProp, useRoute } from '@react-navigation/native';
import { useRef } from 'react';
import { SectionBuddiesYouMayKnow } from '@/audience/suggestions/SectionBuddiesYouMayKnow';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { RouteParams } from '@/core/navigation/routes';
import { Button } from '@/core/ui/Button';
import { EmptyState } from '@/core/ui/EmptyState';
import { Screen } from '@/core/ui/Screen';
import { Header } from '@/header/Header';
import { useText } from '@/i18n/i18n';
import { Stories } from '@/stories/tray/Stories';
import { Feed, type FeedHandle } from './Feed';

/** The feed of the people whom the user follows. */
export function Home() {
  const { params } = useRoute<RouteProp<RouteParams, 'Home'>>();
  const text = useText();
  const feed = useRef<FeedHandle>(null);
  return (
    <Screen>
      <Header sourceFrom="Home" onRefresh={() => feed.current?.showNewest()} />
      <Feed
        ref={feed}
        name="Home"
        reload={params?.reload}
        loadingText={text('opinion:loadingAudience')}
        topContent={
          <>
            <Stories />
            <SectionBuddiesYouMayKnow />
          </>
        }
        empty={<FollowSomebody />}
      />
    </Screen>
  );
}

function FollowSomebody() {
  const text = useText();
  const { resetTo } = useAppNavigation();
  return (
    <EmptyState icon={{ name: 'users' }} text={text('opinionScreen:pleaseFollowPeopleToViewTheirOpinion')}>
      <Button variant="outlined" text={text('opinionScreen:goToPublic')} onPress={() => resetTo('PublicStack')} />
    </EmptyState>
  );
}
