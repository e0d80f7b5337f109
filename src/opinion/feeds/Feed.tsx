import { useQuery } from '@tanstack/react-query';
import { type ReactElement, type ReactNode, useState } from 'react';
import { type LayoutChangeEvent, View } from 'react-native';
import { useSession } from '@/core/session/session';
import { prefersReducedMotion } from '@/core/theme/motion';
import { BetweenCards } from '@/core/ui/BetweenCards';
import { EmptyState } from '@/core/ui/EmptyState';
import { useIsPastFirstFrame } from '@/core/ui/useIsPastFirstFrame';
import { useText } from '@/i18n/i18n';
import { useOpinionContext } from '@/publishing/useOpinionContext';
import { type FeedName, feeds } from './feeds';
import { LastOpinion } from './LastOpinion';
import { ListedOpinion, OpinionList } from './OpinionList';
import { KeepScrollPosition } from './KeepScrollPosition';
import { useFeed } from './useFeed';
import { opinionIn } from './useOpinionList';

type Props = {
  name: FeedName;
  loadingText: string;
  /** Turning true starts it over. */
  reload?: boolean;
  /** Above the first opinion. */
  trays?: ReactNode;
  empty?: ReactElement;
};

/** One of the four feeds, with its pill. */
export function Feed({ name, loadingText, reload, trays, empty }: Props) {
  const { shown, scrollToTop, starts, news, offset } = useFeed(name, reload);
  const { list, ref } = shown;
  const first = list.query.data?.pages[0];
  const isSending = useOpinionContext((operation) => !!operation); // the header then has a strip
  const promoted = first?.promoted;
  return (
    <>
      {first && <LastOpinion sourceFrom={name} offset={offset} onPress={scrollToTop} />}
      <KeepScrollPosition isPushed={isSending} list={ref} offset={offset} />
      <OpinionList
        key={starts}
        {...shown}
        sourceFrom={name}
        loadingText={loadingText}
        header={
          <>
            {trays}
            {promoted && (
              <>
                <ListedOpinion queryHash={list.queryHash} sond_id={promoted.sond_id} sourceFrom={name} />
                <BetweenCards />
              </>
            )}
            {news.length > 0 && feeds[name].mark && (
              <OwnNews
                key={news[0]}
                queryHash={list.queryHash}
                news={news}
                scrollTo={(offset) => ref.current?.scrollToOffset({ offset, animated: !prefersReducedMotion() })}
              />
            )}
          </>
        }
        empty={promoted ? null : (empty ?? <BeTheFirst />)}
      />
      {feeds[name].promoted && <PromotedAhead {...feeds[name].promoted} />}
    </>
  );
}

/** For the next time that the feed begins: above what is being read nothing comes in. */
function PromotedAhead(promoted: NonNullable<(typeof feeds)[FeedName]['promoted']>) {
  useQuery({ ...promoted, enabled: useIsPastFirstFrame(), staleTime: Infinity, notifyOnChangeProps: [] });
  return null;
}

type News = { queryHash: string; news: number[]; scrollTo: (offset: number) => void };

/** Whoever has published is led to where the opinions begin, past all that stands above them. */
function OwnNews({ queryHash, news, scrollTo }: News) {
  const me = useSession(({ user }) => user.user_id);
  const [isShown, setShown] = useState(false);
  if (isShown || !news.some((sond_id) => opinionIn(queryHash, sond_id)?.sond_user === me)) return null;

  function show({ nativeEvent }: LayoutChangeEvent) {
    scrollTo(nativeEvent.layout.y);
    setShown(true);
  }
  return <View onLayout={show} />;
}

function BeTheFirst() {
  const text = useText();
  return (
    <EmptyState icon={{ set: 'MaterialIcons', name: 'add-box' }} text={text('opinion:beTheFirstToPublishAPost')} />
  );
}
