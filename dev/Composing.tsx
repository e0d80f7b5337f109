/*
 * Shows the composer's parts with a draft that has nearly everything filled in, since many of them
 * stay hidden in an empty one. The query builds the draft from real clips, Samples puts it into a
 * store, and the parts read it through DraftContext and not through props.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { loadPage } from '@/core/api/pages';
import type { OpinionRecord } from '@/core/records/opinions';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { Author } from '@/opinion/composer/Author';
import { CaptionField } from '@/opinion/composer/Caption';
import { ComposerAudio } from '@/opinion/composer/ComposerAudio';
import { emptyDraft, type OpinionDraft } from '@/opinion/composer/draft';
import { createDraftStore, DraftContext } from '@/opinion/composer/draftStore';
import { draftForEdit } from '@/opinion/composer/editDraft';
import { MediaTiles } from '@/opinion/composer/MediaTiles';
import { PollEditor } from '@/opinion/composer/PollEditor';
import { ScheduleSheet } from '@/opinion/composer/Schedule';
import { Countries, MediaDownload } from '@/opinion/composer/Settings';
import { OpenButton } from './OpenButton';
import { Section } from './Section';

async function loadFullDraft(): Promise<OpinionDraft> {
  // Takes the picture field of the first two clips on the page. With fewer than two clips, the
  // missing ones are undefined and their places in the draft stay empty.
  const [clip, other] = (await loadPage<OpinionRecord>('api/v2/opinion/opinion-clips', 'opinions', 1)).data
    .map(draftForEdit)
    .map(({ media }) => media.sond_picture);
  // Starts from the empty draft, so fields not named here keep their defaults. The first clip
  // serves twice, as the main media and as the picture of CHOICE_1. CHOICE_2 has neither text nor
  // picture and carries the error, so the poll editor has a failing choice to show.
  return {
    ...emptyDraft,
    sond_caption: 'Qui vient dimanche, @[Ben](2) ?',
    audienceChoice: 'Agora',
    selectedAgora: { ago_id: 1, ago_title: 'Les amis du marché', ago_private: 1 },
    sondBackground: '#0F056B',
    pollEnabled: true,
    choices: { CHOICE_1: 'Moi' },
    media: { sond_picture: clip, ATTACHMENT_2: other, CHOICE_1: clip },
    error: { field: 'CHOICE_2', message: 'opinionScreen:choiceError' },
  };
}

/** The parts of the composer that show only after a choice. The route `Opinion` shows the empty composer. */
export function Composing() {
  const { data, isError, refetch } = useQuery({ queryKey: ['dev', 'composing'], queryFn: loadFullDraft });
  if (!data) return isError ? <FailedState onRetry={refetch} /> : <Loading />;
  return <Samples draft={data} />;
}

function Samples({ draft }: { draft: OpinionDraft }) {
  // Created once from the first draft, so edits survive rendering and a later refetch doesn't
  // overwrite them. It relies on Samples being mounted only after the draft has loaded.
  const [store] = useState(() => createDraftStore(draft));
  return (
    <DraftContext value={store}>
      <Section title="A full draft">
        <Author />
        <Countries />
        <CaptionField />
        <MediaTiles />
        <ComposerAudio />
        <MediaDownload />
        <PollEditor />
        <OpenButton title="ScheduleSheet">
          {(open, close) => <ScheduleSheet open={open} onClose={close} onChoose={() => {}} />}
        </OpenButton>
      </Section>
    </DraftContext>
  );
}
