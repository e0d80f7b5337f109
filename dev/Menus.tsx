import { useQuery } from '@tanstack/react-query';
import { loadPage } from '@/core/api/pages';
import type { OpinionRecord } from '@/core/records/opinions';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { SondMoreOptions } from '@/opinion/card/headerControls';
import { OpinionHeader } from '@/opinion/card/OpinionHeader';
import { OpinionOptions, type Step } from '@/opinion/card/OpinionOptions';
import { OpinonFooter } from '@/opinion/card/OpinonFooter';
import { showToast } from '@/platform/dialogs';
import { Opener } from './Opener';
import { Section } from './Section';

const steps: Step[] = ['menu', 'pin', 'waiting', 'muteAuthor', 'unMuteAuthor', 'report', 'delete'];

export function Menus() {
  const { data, isError, refetch } = useQuery({
    queryKey: ['dev', 'card-menus'],
    queryFn: () => loadPage<OpinionRecord>('api/opinions/v2/public', 'opinions', 1),
  });
  const opinion = data?.data[0];
  if (!opinion) return isError ? <FailedState onRetry={refetch} /> : <Loading />;

  return (
    <>
      <Section title="OpinionHeader on a detail, for an administrator; OpinonFooter" />
      <OpinionHeader isDetail role={2} opinion={opinion} />
      <OpinonFooter isDetail opinion={opinion} />
      <Section title="OpinionHeader on profiles" />
      {data.data.slice(1, 6).map((row) => (
        <OpinionHeader key={row.sond_id} sourceFrom="Profil" opinion={row} />
      ))}
      <Section title="OpinionOptions">
        {steps.map((step) => (
          <Opener key={step} title={step}>
            {(open, close) => open && <OpinionOptions opinion={opinion} setting={{}} step={step} setStep={close} />}
          </Opener>
        ))}
      </Section>
      <Section title="SondMoreOptions">
        <SondMoreOptions sond_user={opinion.sond_user} onPress={() => showToast('Options')} />
      </Section>
    </>
  );
}
