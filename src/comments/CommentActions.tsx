import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CommentRecord } from '@/core/records/opinions';
import { useSession } from '@/core/session/session';
import { space, wp } from '@/core/theme/size';
import { useIsTextLarge } from '@/core/theme/textScale';
import { Delete } from '@/core/ui/Delete';
import { Report } from '@/core/ui/report/Report';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { Touch, type TouchProps } from '@/core/ui/Touch';
import { useText } from '@/i18n/i18n';
import { ActionLabel } from './ActionLabel';
import { BESIDE_AVATAR } from './CommentBubble';
import { EditComment } from './EditComment';

type Props = {
  comment: CommentRecord;
  /** The first of the actions. */
  like: ReactNode;
  /** The word for replying is coloured. */
  hasReplied: boolean;
  mayReport: boolean;
  /** None where the viewer may not delete. */
  onDelete?: () => Promise<unknown>;
  /** Each calls `sended` when it has done its work. */
  replyInput: (sended: () => void) => ReactNode;
  editInput: (sended: () => void) => ReactNode;
};

/** How far a reply stands in. */
export const INDENT = space.xxl;

/** The line under a comment, and what it opens: each is mounted only then. */
export function CommentActions({ comment, like, hasReplied, mayReport, onDelete, replyInput, editInput }: Props) {
  const text = useText();
  const isTextLarge = useIsTextLarge();
  const isOwn = useSession(({ user }) => user.user_id === comment.com_user);
  const [isReplying, setReplying] = useState(false);
  const [opened, setOpened] = useState<'report' | 'edit' | 'delete'>();
  const { sent, countReply } = useSentReplies(comment);
  const closing = (what: typeof opened) => () => setOpened((now) => (now === what ? undefined : now));

  const confirm = (done: () => void) => onDelete?.().catch(showDefaultFailure).finally(done);

  return (
    <>
      <View style={[styles.line, isTextLarge && styles.wrapped]}>
        {like}
        <Action aria-expanded={isReplying} onPress={() => setReplying(!isReplying)}>
          <ActionLabel
            word={text('comment:reply')}
            count={(Number(comment.subcomments_count) || 0) + sent}
            isOwn={hasReplied || sent > 0}
          />
        </Action>
        {mayReport && !isOwn && (
          <Action onPress={() => setOpened('report')}>
            <ActionLabel word={text('comment:report')} />
          </Action>
        )}
        {isOwn && (
          <Action onPress={() => setOpened('edit')}>
            <ActionLabel word={text('comment:edit')} />
          </Action>
        )}
        {onDelete && (
          <Action onPress={() => setOpened('delete')}>
            <ActionLabel word={text('comment:supprimer')} />
          </Action>
        )}
      </View>
      {isReplying && (
        <View style={[styles.reply, !comment.com_parent && styles.indented]}>{replyInput(countReply)}</View>
      )}
      {opened === 'report' && (
        <Report type="comment" post_id={comment.com_id} reportModal setReportModal={closing('report')} />
      )}
      {opened === 'edit' && <EditComment onClose={closing('edit')}>{editInput(closing('edit'))}</EditComment>}
      {opened === 'delete' && (
        <Delete
          title={text('comment:deleteComment')}
          deleteModal
          setDeleteModal={closing('delete')}
          onConfirm={confirm}
        />
      )}
    </>
  );
}

/** The replies that are stored, but that the record doesn't tell yet. */
function useSentReplies({ com_parent, subcomments, subcomments_count }: CommentRecord) {
  const told = [subcomments_count, subcomments?.map((reply) => reply?.com_id)].join();
  const [sent, setSent] = useState({ since: told, count: 0 });
  if (sent.since !== told) setSent({ since: told, count: 0 });
  return {
    sent: com_parent ? 0 : sent.count,
    // `told` is that of the moment of sending: a record that has changed since may hold the reply already.
    countReply: () => setSent((now) => (now.since === told ? { ...now, count: now.count + 1 } : now)),
  };
}

function Action({ children, ...props }: TouchProps) {
  return (
    <Touch {...props} style={styles.action}>
      <View style={styles.ruled}>{children}</View>
    </Touch>
  );
}

const GAP = wp(7);

const styles = StyleSheet.create({
  line: { flexDirection: 'row', columnGap: GAP, marginLeft: BESIDE_AVATAR + space.m },
  wrapped: { flexWrap: 'wrap' },
  action: { justifyContent: 'center' },
  ruled: { alignItems: 'center', borderLeftWidth: 1, borderColor: '#C4C4C4', paddingLeft: GAP },
  reply: { marginBottom: space.s },
  indented: { marginLeft: INDENT },
});
