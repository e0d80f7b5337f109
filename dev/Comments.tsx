/*
 * Looks through the comments of real feeds for one example of each kind and draws it with its
 * replies. The query collects opinions and all their comments, COMMENT_KINDS tells the kinds
 * apart, and `sample` joins a matching comment with its opinion. Three of the samples are used
 * again further down, for states that the feeds don't supply by themselves, such as a comment that
 * is still being sent. A kind without a match keeps its title, with a note that there is none.
 */
import { useQuery } from '@tanstack/react-query';
import { Fragment } from 'react';
import { withReplies } from '@/comments/api';
import { Comment } from '@/comments/Comment';
import { CommentRow } from '@/comments/CommentRow';
import { attachmentKind } from '@/comments/content';
import { EditComment } from '@/comments/EditComment';
import { CommentInput } from '@/comments/input/CommentInput';
import { opinionKeys } from '@/core/cache/keys';
import type { CommentRecord } from '@/core/records/opinions';
import { session } from '@/core/session/session';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { ClipComments } from './ClipComments';
import { CommentInputs } from './CommentInputs';
import { OpenButton } from './OpenButton';
import { Section, SectionTitle } from './Section';
import { wholeFeeds } from './wholeFeeds';
import { fetchAllComments } from './unused/fetchAllComments';

const ADMINISTRATOR = 2;
/** Comments have a negative id until the server has answered. */
const TEMPORARY_ID = -1;

// The server may send null for an empty list.
const repliesOf = ({ subcomments }: CommentRecord) => subcomments ?? [];

/**
 * The key is the section's title and the function is the test. Results count only as true or
 * false, hence `unknown`. A comment may fit several kinds and then appears in several sections.
 */
const COMMENT_KINDS: Record<string, (comment: CommentRecord) => unknown> = {
  // At least three replies: two are not enough.
  Thread: (comment) => repliesOf(comment).length > 2,
  Own: (comment) => comment.com_user === session.state().user.user_id,
  Suggestion: (comment) => comment.com_type === 's',
  // A missing list and an empty one both count as no poll.
  Poll: (comment) => comment.options?.length,
  // GIFs are excluded here because they have a kind of their own. The comparison is
  // case-sensitive.
  Picture: (comment) => attachmentKind(comment) === 'image' && !comment.attachment?.endsWith('.gif'),
  GIF: (comment) => comment.attachment?.endsWith('.gif'),
  Video: (comment) => attachmentKind(comment) === 'video',
  'Voice note': (comment) => comment.com_text === 'Commentaire audio',
  // Looks in the replies and not in the comment itself. The sample is drawn with its replies, so
  // the mention still shows.
  Mention: (comment) => repliesOf(comment).some((reply) => reply.com_text.includes('@[')),
};

/** The cache updates opinions under `opinions` and comments under `data`, so the samples show every change. */
async function loadSamples() {
  // Opinions without a last comment are dropped first, which saves a request for each of them.
  const opinions = (await wholeFeeds()).filter((opinion) => opinion.last_comment);
  const data: CommentRecord[] = [];
  // The Set makes sure that an opinion found more than once has its comments fetched once, as
  // repeated comments would otherwise enter `data`. The requests run one after another, and a null
  // result adds nothing.
  for (const sond_id of new Set(opinions.map((opinion) => opinion.sond_id)))
    data.push(...((await fetchAllComments(sond_id)) ?? []));
  return { opinions, data };
}

export function Comments() {
  const { data, isError, refetch } = useQuery({ queryKey: opinionKeys.list('Commented'), queryFn: loadSamples });
  if (!data) return isError ? <FailedState onRetry={refetch} /> : <Loading />;

  // Takes the first comment that fits. It runs on each render against the current cache, so a
  // change to a comment can bring up another sample. The result is falsy when either the comment
  // or its opinion is absent.
  function sample(fits: (comment: CommentRecord) => unknown) {
    const comment = data?.data.find(fits);
    // `com_sond` is converted because the comparison is strict. Without a comment the conversion
    // gives NaN, which equals no id, so no opinion is found.
    const opinion = data?.opinions.find(({ sond_id }) => sond_id === Number(comment?.com_sond));
    return comment && opinion && { opinion, comment };
  }
  // The names on the left must keep the order of the tests on the right. Each may be undefined,
  // and the sections that use it are then left out.
  const [own, picture, gif] = [COMMENT_KINDS.Own!, COMMENT_KINDS.Picture!, COMMENT_KINDS.GIF!].map(sample);

  return (
    <>
      {Object.entries(COMMENT_KINDS).map(([title, fits]) => {
        const found = sample(fits);
        return (
          <Fragment key={title}>
            <SectionTitle title={found ? title : `${title}: none in the feeds`} />
            {found &&
              withReplies(found.comment).map((comment) => (
                <CommentRow key={comment.com_id} opinion={found.opinion} comment={comment} />
              ))}
          </Fragment>
        );
      })}
      {gif && (
        <>
          <SectionTitle title="As the agora's administrator" />
          <Comment {...gif} role={ADMINISTRATOR} />
        </>
      )}
      {picture && (
        <>
          <Section title="An old comment without a text and a file type">
            <Comment
              opinion={picture.opinion}
              comment={{ ...picture.comment, com_text: 'undefined', attachement_type: null }}
            />
          </Section>
          <Section title="CommentClips, CommentInputClips">
            <ClipComments {...picture} />
          </Section>
        </>
      )}
      {own && (
        <>
          <Section title="Being sent">
            <Comment opinion={own.opinion} comment={{ ...own.comment, com_id: TEMPORARY_ID }} />
          </Section>
          <Section title="EditComment">
            <OpenButton title="Edit">
              {(open, close) =>
                open && (
                  <EditComment onClose={close}>
                    <CommentInput opinion={own.opinion} edited={own.comment} sended={close} />
                  </EditComment>
                )
              }
            </OpenButton>
          </Section>
          <Section title="CommentInput">
            <CommentInputs opinion={own.opinion} sound={sample(COMMENT_KINDS['Voice note']!)?.comment.attachment} />
          </Section>
        </>
      )}
    </>
  );
}
