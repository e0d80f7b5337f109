import { type RouteProp, useFocusEffect, useRoute } from '@react-navigation/native';
import { useCallback } from 'react';
import { isGoneOrForbidden } from '@/core/api/ApiFailure';
import { parseId } from '@/core/api/segment';
import type { RouteParams } from '@/core/navigation/routes';
import { useLeaveScreen } from '@/core/navigation/useLeaveScreen';
import { Loading } from '@/core/ui/Loading';
import { FailedScreen } from '@/core/ui/FailedScreen';
import { Screen } from '@/core/ui/Screen';
import { useInLanguage, useText } from '@/i18n/i18n';
import { useAgora } from '../queries';
import { OpenAgora } from './OpenAgora';
import { UnavailableAgora } from './UnavailableAgora';

/** The screen of one agora. Mentions and links pass its id as text. */
export function DetailAgora() {
  const { ago_id, ago_title } = useRoute<RouteProp<RouteParams, 'DetailAgora'>>().params;
  const id = parseId(ago_id);
  const leave = useLeaveScreen('AgoraStack');
  if (id === null) return <UnavailableAgora onBack={leave} />;
  return <Detail key={id} ago_id={id} ago_title={ago_title} onBack={leave} />;
}

type Props = { ago_id: number; ago_title: string | undefined; onBack: () => void };

function Detail({ ago_id, ago_title, onBack }: Props) {
  const text = useText();
  const inLanguage = useInLanguage();
  const { data: agora, error, isError, isFetching, refetch } = useAgora(ago_id);
  // Members, requests and the user's own role may have changed on other screens.
  useFocusEffect(useCallback(() => void refetch({ cancelRefetch: false }), [refetch]));

  // Offline the cached agora stays visible, but not if the server says that the agora was deleted.
  if (isGoneOrForbidden(error)) return <UnavailableAgora onBack={onBack} />;
  if (agora) return <OpenAgora agora={agora} onBack={onBack} />;
  return (
    <Screen title="Agora" onBack={onBack}>
      {isError ? (
        <FailedScreen onRetry={() => void refetch()} isRetrying={isFetching} />
      ) : (
        <Loading
          text={
            ago_title
              ? inLanguage(`Agora ${ago_title} en chargement...`, `Loading ${ago_title} Agora...`)
              : text('agora:agoraLoading')
          }
        />
      )}
    </Screen>
  );
}
