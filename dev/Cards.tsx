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
import { Section } from './Section';
import { wholeFeeds } from './wholeFeeds';

type Fits = (opinion: OpinionRecord) => unknown;

// The server may send null for an empty list.
const optionsOf = ({ options }: OpinionRecord) => options ?? [];
const attachmentsOf = ({ attachments }: OpinionRecord) => attachments ?? [];

const tiles = (opinion: OpinionRecord) => visualMedia(opinion, attachmentsOf(opinion)).length;
const isOpen: Fits = ({ sond_finished_at }) => toTimestamp(sond_finished_at) > Date.now();
const alone = (type: string, fits: Fits) => (one: OpinionRecord) =>
  tiles(one) === 1 && one.sond_type === type && fits(one);
const poll = (fits: Fits) => (one: OpinionRecord) => optionsOf(one).length > 0 && fits(one);

const forms: Record<string, Fits> = {
  'Open poll': poll((one) => isOpen(one) && one.can_user_vote && !optionsOf(one).some(({ opt_image }) => opt_image)),
  'Poll with pictures': poll((one) => optionsOf(one).length === 6),
  'Closed poll': poll((one) => !isOpen(one)),
  'Forbidden poll': poll((one) => isOpen(one) && !one.can_user_vote),
  'Wide picture': alone('image', (one) => !one.sond_activity && one.sond_width! > one.sond_height!),
  'Tall picture': alone('image', (one) => one.sond_width! < one.sond_height!),
  ...Object.fromEntries(
    [2, 3, 4, 5, 6, 7].map((count) => [`${count} tiles`, (one) => tiles(one) === count] as [string, Fits]),
  ),
  Video: alone('video', (one) => one.sond_thumbnail),
  'Video without a thumbnail': alone('video', (one) => !one.sond_thumbnail),
  'New profile picture': (one) => one.sond_activity === 'UPDATE_PROFILE_PICTURE',
  'New cover': (one) => one.sond_activity === 'UPDATE_COVER_PICTURE',
  Sound: (one) => one.sond_audio && one.sond_filename !== 'voice note',
  'Voice note': (one) => one.sond_filename === 'voice note',
  'Re-share': (one) => one.shared_opinion_data?.sond_picture && one.can_user_view_shared_opinion && !tiles(one),
  'Re-share of a poll': (one) => one.shared_opinion_data?.options?.length,
  'Re-share with pictures': (one) => one.shared_opinion_data && tiles(one),
  'Re-share with a sound': (one) => attachmentsOf(one).some(({ attach_type }) => attach_type === 'audio'),
  'Re-share of a hidden opinion': (one) => !one.can_user_view_shared_opinion,
  'Re-share of a deleted opinion': (one) => !one.can_user_view_shared_opinion,
  'Long caption': (one) => one.sond_caption.length > 2000,
  'Mentions and links': (one) => one.sond_caption.includes('http'),
  Edited: (one) => one.sond_edited_at,
  'Gold and verified author': ({ user }) => user.user_gold && user.user_verified,
  Sponsored: (one) => one.sond_sponsored,
};

async function loadSamples() {
  const [feeds] = await Promise.all([wholeFeeds(), queryClient.prefetchQuery(giftTypes), getUserBalance()]);
  return feeds;
}

/** A different opinion for each kind of card and each background colour. */
function samplesOf(opinions: OpinionRecord[]) {
  const colours = new Set(opinions.map(({ sond_background }) => sond_background).filter(hasBackground));
  const onColours = [...colours].map((colour): [string, Fits] => [colour, (one) => one.sond_background === colour]);
  const taken = new Set<number | undefined>();
  return [...Object.entries(forms), ...onColours].map(([title, fits]) => {
    const opinion = opinions.find((one) => fits(one) && !taken.has(one.sond_id));
    taken.add(opinion?.sond_id);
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
          <Section title={opinion ? title : `${title}: none in the feeds`} />
          {opinion && <Opinion opinion={opinion} />}
        </Fragment>
      ))}
    </>
  );
}
