/*
 * Draws a development page with the headers, footer and option menus of opinion cards in the
 * settings where they differ: detail, profile, agora and each overlay. One public opinion feeds
 * the detail samples and the overlays, and the page waits for it. The profile and agora samples
 * run their own queries once that opinion is there, and stay blank until their rows arrive.
 */
import { useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { loadPage } from '@/core/api/pages';
import { opinionKeys } from '@/core/cache/keys';
import type { OpinionRecord } from '@/core/records/opinions';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { OpinionHeader } from '@/opinion/card/OpinionHeader';
import { OpinionOptions, type OptionsOverlay } from '@/opinion/card/OpinionOptions';
import { OpinonFooter } from '@/opinion/card/OpinonFooter';
import { showToast } from '@/platform/dialogs';
import { profileOpinionsQuery, userProfileQuery } from '@/profile/api';
import { OpenButton } from './OpenButton';
import { Section, SectionTitle } from './Section';
import { SondMoreOptions } from './unused/SondMoreOptions';

/**
 * Each entry becomes a button with that name as its title. The type rejects unknown names but
 * doesn't notice an overlay that is left out.
 */
const overlays: OptionsOverlay[] = ['menu', 'pin', 'waiting', 'muteAuthor', 'unMuteAuthor', 'report', 'delete'];

/**
 * Ids of sample records, so the server must have them under these numbers.
 */
const [AWA, BEN, AGORA_OF_AWA] = [1, 2, 301];
const ADMINISTRATOR_ROLE = 2;

function OnProfile({ user_id }: { user_id: number }) {
  const { data: profile } = useQuery(userProfileQuery(user_id));
  const { data } = useInfiniteQuery(profileOpinionsQuery(user_id));
  // The `in` test comes first because not every shape of profile has this field. While the profile
  // loads, the user counts as not muted.
  const isUserMuted = !!profile && 'muters_friends' in profile && !!profile.muters_friends;
  // Two rows of the first page are enough. Before it arrives the chain gives undefined, which
  // React draws as nothing.
  return data?.pages[0]?.data
    .slice(0, 2)
    .map((row) => <OpinionHeader key={row.sond_id} sourceFrom="Profil" isUserMuted={isUserMuted} opinion={row} />);
}

function InAgora() {
  const { data } = useQuery({
    queryKey: opinionKeys.agora(AGORA_OF_AWA),
    // Stored under an app key instead of a 'dev' one, so whatever changes that cache entry reaches
    // these headers too.
    queryFn: () => loadPage<OpinionRecord>(`api/agoras/v2/opinions/${AGORA_OF_AWA}`, 'opinions', 1),
  });
  return data?.data
    .slice(0, 2)
    .map((row) => <OpinionHeader key={row.sond_id} sourceFrom="Agora" role={ADMINISTRATOR_ROLE} opinion={row} />);
}

export function Menus() {
  const { data, isError, refetch } = useQuery({
    queryKey: ['dev', 'card-menus'],
    queryFn: () => loadPage<OpinionRecord>('api/opinions/v2/public', 'opinions', 1),
  });
  // Undefined while loading, after a failure and for an empty page, hence the check before the
  // samples use it.
  const opinion = data?.data[0];
  if (!opinion) return isError ? <FailedState onRetry={refetch} /> : <Loading />;

  return (
    <>
      <SectionTitle title="OpinionHeader on a detail; OpinonFooter" />
      <OpinionHeader isDetail opinion={opinion} />
      <OpinonFooter isDetail opinion={opinion} />
      <SectionTitle title="OpinionHeader on profiles" />
      <OnProfile user_id={AWA} />
      <OnProfile user_id={BEN} />
      <SectionTitle title="OpinionHeader in an agora, for its administrator" />
      <InAgora />
      <Section title="OpinionOptions">
        {overlays.map((overlay) => (
          <OpenButton key={overlay} title={overlay}>
            {(open, close) =>
              open && <OpinionOptions opinion={opinion} setting={{}} overlay={overlay} setOverlay={close} />
            }
          </OpenButton>
        ))}
      </Section>
      <Section title="SondMoreOptions">
        <SondMoreOptions sond_user={opinion.sond_user} onPress={() => showToast('Options')} />
      </Section>
    </>
  );
}
