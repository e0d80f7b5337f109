import { useQuery } from '@tanstack/react-query';
import { Fragment } from 'react';
import { giftTypes } from '@/core/cache/persistedLists';
import { queryClient } from '@/core/cache/queryClient';
import { opinionKeys } from '@/core/cache/keys';
import { getUserBalance } from '@/core/coins/balance';
import { toTimestamp } from '@/core/format/dates';
import type { OpinionRecord } from '@/core/records/opinions';
import { hasBackground } from '@/core/text/background';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { ActionSheetOpinionGifts } from '@/opinion/body/ActionSheetOpinionGifts';
import { visualMedia } from '@/opinion/body/media';
import { Opinion } from '@/opinion/card/Opinion';
import { OpenButton } from './OpenButton';
import { Section, SectionTitle } from './Section';
import { wholeFeeds } from './wholeFeeds';

type Fits = (opinion: OpinionRecord) => unknown;

// The server may send null for an empty list.
const optionsOf = ({ options }: OpinionRecord) => options ?? [];
const attachmentsOf = ({ attachments }: OpinionRecord) => attachments ?? [];

const countTiles = (opinion: OpinionRecord) => visualMedia(opinion, attachmentsOf(opinion)).length;
const isOpen: Fits = ({ sond_finished_at }) => toTimestamp(sond_finished_at) > Date.now();
const singleMedium = (type: string, fits: Fits) => (opinion: OpinionRecord) =>
  countTiles(opinion) === 1 && opinion.sond_type === type && fits(opinion);
const poll = (fits: Fits) => (opinion: OpinionRecord) => optionsOf(opinion).length > 0 && fits(opinion);

const CARD_KINDS: Record<string, Fits> = {
  'Open poll': poll(
    (opinion) => isOpen(opinion) && opinion.can_user_vote && !optionsOf(opinion).some(({ opt_image }) => opt_image),
  ),
  'Poll with six options': poll((opinion) => optionsOf(opinion).length === 6),
  'Closed poll': poll((opinion) => !isOpen(opinion)),
  'Forbidden poll': poll((opinion) => isOpen(opinion) && !opinion.can_user_vote),
  'Wide picture': singleMedium(
    'image',
    // A new cover is a wide picture too.
    (opinion) => !opinion.sond_activity && opinion.sond_width! > opinion.sond_height!,
  ),
  'Tall picture': singleMedium('image', (opinion) => opinion.sond_width! < opinion.sond_height!),
  ...Object.fromEntries(
    [2, 3, 4, 5, 6, 7].map((count) => [`${count} tiles`, (opinion) => countTiles(opinion) === count] as [string, Fits]),
  ),
  Video: singleMedium('video', (opinion) => opinion.sond_thumbnail),
  'Video without a thumbnail': singleMedium('video', (opinion) => !opinion.sond_thumbnail),
  'New profile picture': (opinion) => opinion.sond_activity === 'UPDATE_PROFILE_PICTURE',
  'New cover': (opinion) => opinion.sond_activity === 'UPDATE_COVER_PICTURE',
  Sound: (opinion) => opinion.sond_audio && opinion.sond_filename !== 'voice note',
  'Voice note': (opinion) => opinion.sond_filename === 'voice note',
  'Re-share': (opinion) =>
    opinion.shared_opinion_data?.sond_picture && opinion.can_user_view_shared_opinion && !countTiles(opinion),
  'Re-share of a poll': (opinion) => opinion.shared_opinion_data?.options?.length,
  'Re-share with pictures': (opinion) => opinion.shared_opinion_data && countTiles(opinion),
  'Re-share with a sound': (opinion) => attachmentsOf(opinion).some(({ attach_type }) => attach_type === 'audio'),
  'Re-share of a hidden or deleted opinion': (opinion) => !opinion.can_user_view_shared_opinion,
  'Long caption': (opinion) => opinion.sond_caption.length > 2000,
  'Mentions and links': (opinion) => opinion.sond_caption.includes('http'),
  Edited: (opinion) => opinion.sond_edited_at,
  'Gold and verified author': ({ user }) => user.user_gold && user.user_verified,
  Sponsored: (opinion) => opinion.sond_sponsored,
};

async function loadSamples() {
  const [feeds] = await Promise.all([wholeFeeds(), queryClient.prefetchQuery(giftTypes), getUserBalance()]);
  return feeds;
}

/** A different opinion for each kind of card and each background colour. */
function samplesOf(opinions: OpinionRecord[]) {
  const colours = new Set(opinions.map(({ sond_background }) => sond_background).filter(hasBackground));
  const onColours = [...colours].map((colour): [string, Fits] => [
    colour,
    (opinion) => opinion.sond_background === colour,
  ]);
  const usedIds = new Set<number | undefined>();
  return [...Object.entries(CARD_KINDS), ...onColours].map(([title, fits]) => {
    const opinion = opinions.find((opinion) => fits(opinion) && !usedIds.has(opinion.sond_id));
    usedIds.add(opinion?.sond_id);
    return [title, opinion] as const;
  });
}

export function Cards() {
  const { data, isError, refetch } = useQuery({ queryKey: opinionKeys.list('Samples'), queryFn: loadSamples });
  if (!data) return isError ? <FailedState onRetry={refetch} /> : <Loading />;

  return (
    <>
      {data[0] && (
        <Section title="ActionSheetOpinionGifts">
          <OpenButton title="Gifts">
            {(open, close) => <ActionSheetOpinionGifts opinion={data[0]!} open={open} onClose={close} />}
          </OpenButton>
        </Section>
      )}
      {samplesOf(data).map(([title, opinion]) => (
        <Fragment key={title}>
          <SectionTitle title={opinion ? title : `${title}: none in the feeds`} />
          {opinion && <Opinion opinion={opinion} />}
        </Fragment>
      ))}
    </>
  );
}
