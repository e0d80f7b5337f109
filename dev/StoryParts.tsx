import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { type MediaFile, mediaFile } from '@/platform/mediaFile';
import { fetchStories } from '@/stories/api';
import { ActionSheetPrivacy } from '@/stories/creation/ActionSheetPrivacy';
import { ModalAttachment } from '@/stories/creation/ModalAttachment';
import { ModalText } from '@/stories/creation/ModalText';
import { createDraft } from '@/stories/creation/storyDraft';
import { OpenButton } from './OpenButton';
import { Section } from './Section';

/** A file of each kind from existing stories, like one that the user has just chosen. */
async function loadFiles() {
  const stories = (await fetchStories(1)).data.flatMap((author) => author.stories);
  const fileOf = (kind: 'image' | 'video' | 'audio') =>
    mediaFile(stories.find(({ attach_type }) => attach_type === kind)?.attach_url ?? '');
  return { picture: fileOf('image'), video: fileOf('video'), sound: fileOf('audio') };
}

export function StoryParts() {
  const { data, isError, refetch } = useQuery({ queryKey: ['dev', 'story-editors'], queryFn: loadFiles });
  if (!data) return isError ? <FailedState onRetry={refetch} /> : <Loading />;
  return (
    <>
      <Section title="ModalText">
        <Editor title="Words" />
        <Editor title="A sound" attachment={data.sound} />
      </Section>
      <Section title="ModalAttachment">
        <Editor title="A picture" attachment={data.picture} />
        <Editor title="A video" attachment={data.video} />
      </Section>
      <Section title="ActionSheetPrivacy">
        <OpenButton title="Who may see it">
          {(open, close) => <ActionSheetPrivacy open={open} onClose={close} />}
        </OpenButton>
      </Section>
    </>
  );
}

function Editor({ title, attachment = null }: { title: string; attachment?: MediaFile | null }) {
  const [draft] = useState(() => {
    const begun = createDraft();
    begun.setState({ attachment });
    return begun;
  });
  const Modal = attachment && attachment.kind !== 'audio' ? ModalAttachment : ModalText;
  return (
    <OpenButton title={title}>
      {(open, close) => <Modal visible={open} draft={draft} onToggleModal={close} onBack={close} onCreate={close} />}
    </OpenButton>
  );
}
