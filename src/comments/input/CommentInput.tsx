import { NavigationRouteContext } from '@react-navigation/native';
import { use, useState } from 'react';
import { useStore } from 'zustand';
import type { OpinionSource } from '@/core/navigation/routes';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { Avatar } from '@/core/people/Avatar';
import type { CommentRecord } from '@/core/records/opinions';
import { useSession } from '@/core/session/session';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { TouchArea } from '@/core/ui/TouchArea';
import { useInLanguage, useText } from '@/i18n/i18n';
import { PlainView } from '@/platform/plain';
import { commentStore } from './commentStore';
import { type CommentTarget, isEmptyComment, targetKey } from './draft';
import { type OpenedFor, OpenInput } from './OpenInput';
import { styles } from './styles';

type Props = {
  opinion: CommentTarget['opinion'];
  com_type?: CommentRecord['com_type'];
  /** The comment to which this is a reply. */
  replyTo?: CommentRecord;
  edited?: CommentRecord;
  sourceFrom?: OpinionSource;
  /** Called when the parent may close the input. */
  sended?: () => void;
  onAnswer?: CommentTarget['onAnswer'];
};

/** Writes a comment, a suggestion, a reply or an edit. */
export function CommentInput({ opinion, com_type = 'c', replyTo, edited, sourceFrom, sended, onAnswer }: Props) {
  const isOnDetail = use(NavigationRouteContext)?.name === 'ViewOpinion';
  const target = { opinion, com_type: edited?.com_type ?? com_type, replyTo, edited, sourceFrom, isOnDetail, onAnswer };
  return <Input key={targetKey(target)} target={target} sended={sended} />;
}

function OwnAvatar({ sourceFrom }: Pick<CommentTarget, 'sourceFrom'>) {
  const user = useSession((state) => state.user);
  const navigation = useAppNavigation();
  const { user_id, user_surname, user_name } = user;
  const isOnProfile = sourceFrom === 'Profil';
  const open = isOnProfile ? navigation.replaceUnlessFirst : navigation.push; // profiles don't pile up
  return (
    // Not for screen readers: every card has it, and the header opens the same profile.
    <TouchArea style={styles.slot} onPress={() => open('Profil', { user_id, user_surname, user_name })}>
      <Avatar person={user} style={styles.small} />
    </TouchArea>
  );
}

/** Every opinion card has an input, so the text field is mounted only when the user presses the placeholder. */
function Input({ target, sended }: { target: CommentTarget; sended?: () => void }) {
  const theme = useTheme();
  const t = useText();
  const inLanguage = useInLanguage();
  const key = targetKey(target);
  const [openedFor, setOpenedFor] = useState<OpenedFor | undefined>(
    target.replyTo || target.edited ? 'typing' : undefined,
  );
  const hasUnsentComment = useStore(
    commentStore(),
    ({ drafts, running, failed }) =>
      !isEmptyComment(drafts[key]) ||
      [...running, ...failed].some((submission) => targetKey(submission.target) === key),
  );
  // Stays open until the row unmounts: erasing the text must not close the field.
  if (hasUnsentComment && !openedFor) setOpenedFor('resuming');
  const avatar = <OwnAvatar sourceFrom={target.sourceFrom} />;
  const placeholder = t(target.com_type === 's' ? 'opinion:suggestHere' : 'opinion:writeHere');

  if (openedFor)
    return (
      <OpenInput target={target} placeholder={placeholder} avatar={avatar} openedFor={openedFor} sended={sended} />
    );
  return (
    <PlainView style={styles.row}>
      {avatar}
      <Touch style={[styles.wide, styles.box, { backgroundColor: theme.fill }]} onPress={() => setOpenedFor('typing')}>
        <Text numberOfLines={1} style={{ color: theme.quiet }}>
          {placeholder}
        </Text>
      </Touch>
      <IconButton
        name="mic"
        color={theme.accent}
        label={inLanguage('Note vocale', 'Voice note')}
        onPress={() => setOpenedFor('recording')}
      />
    </PlainView>
  );
}
