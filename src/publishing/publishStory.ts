import type { FormField } from '@/core/api/form';
import { storiesListKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { session } from '@/core/session/session';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { postStory } from './api';
import { attachmentFields } from './opinionForms';
import type { StoryPayload } from './payloads';
import { storyOutbox } from './useStoryContext';
import { storiesLike, watchArrival } from './watchArrival';

const storyForm = ({ text, background, isPrivate, attachment }: StoryPayload): FormField[] => [
  ['caption_text_1', text],
  ['caption_text_background_1', background],
  ['story_privacy', isPrivate ? 'PRIVATE' : 'PUBLIC'],
  ['story_validity', 'ONE_DAY'],
  ...(attachment ? attachmentFields(attachment, 1) : []),
];

/** Nobody needs to wait for it: `PublishStoryState` shows its progress, and a dialog tells of its failure. */
export async function publishStory(story: StoryPayload): Promise<void> {
  const { attachment } = story;
  const ofSession = session.signal();
  const { isReady, hasArrived } = watchArrival(storiesLike(story));
  const outcome = await storyOutbox.run({
    caption: story.text,
    phases: ['compressing', 'publishing'],
    files: attachment ? [attachment] : [],
    hasArrived,
    async send({ compressed, ...options }) {
      await isReady;
      await postStory(storyForm({ ...story, attachment: attachment && compressed(attachment) }), options);
    },
  });
  if (outcome.how === 'dropped') return;
  void queryClient.invalidateQueries({ queryKey: storiesListKeys.UserStories }); // after a failure too: it may be there
  if (outcome.how === 'failed' && !wasCompressing(outcome.failure))
    offerRetry(() => void (ofSession.aborted || publishStory(story)));
}

/** Called off before anything had left the phone: there is nothing to tell. */
const wasCompressing = (failure: unknown) => failure instanceof Error && failure.name === 'AbortError';

/** A story has no draft to return to, and a recording lies nowhere else. */
const offerRetry = (onPress: () => void) =>
  showAlert(
    text('opinion:sorry'),
    inLanguage(
      "Votre status n'a paspu être publiée, veuillez réessayer",
      'Your story can not published, please try again.',
    ),
    {
      buttons: [
        { text: text('opinionScreen:cancel'), style: 'cancel' },
        { text: inLanguage('Réessayez', 'Try again'), onPress },
      ],
    },
  );
