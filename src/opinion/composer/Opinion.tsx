import { type RouteProp, useRoute } from '@react-navigation/native';
import { useQuery } from '@tanstack/react-query';
import { isNotFound } from '@/core/api/ApiFailure';
import { cachedOpinion } from '@/core/cache/cachedOpinion';
import { opinionKeys } from '@/core/cache/keys';
import { opinionQuery } from '@/core/cache/opinionQuery';
import type { RouteParams } from '@/core/navigation/routes';
import { FailedState } from '@/core/ui/FailedState';
import { GoneState } from '@/core/ui/GoneState';
import { Loading } from '@/core/ui/Loading';
import { Screen } from '@/core/ui/Screen';
import { useText } from '@/i18n/i18n';
import { pendingEdits } from '@/publishing/pendingEdits';
import { Composer } from './Composer';

/** The screen that creates an opinion, or edits one of the user's own. */
export function Opinion() {
  const { sond_id, agora } = useRoute<RouteProp<RouteParams, 'Opinion'>>().params ?? {};
  return sond_id ? <Edit key={sond_id} sond_id={sond_id} /> : <Composer key={agora?.ago_id} agora={agora} />;
}

/** Starts with the record of the list that showed the opinion, so that the edit opens at once, also offline. */
function Edit({ sond_id }: { sond_id: number }) {
  const text = useText();
  const { data, error, isPending, isFetching, refetch } = useQuery({
    ...opinionQuery(sond_id, opinionKeys.edited(sond_id)), // not the detail's entry, which may be older
    initialData: () => pendingEdits(sond_id).at(-1)?.content.edited ?? cachedOpinion(sond_id),
    staleTime: Infinity,
    gcTime: 0,
  });
  if (data) return <Composer edited={data} />;
  return (
    <Screen title={text('opinionScreen:update')}>
      {isPending ? (
        <Loading />
      ) : isNotFound(error) ? (
        <GoneState />
      ) : (
        <FailedState onRetry={() => void refetch()} isRetrying={isFetching} />
      )}
    </Screen>
  );
}
