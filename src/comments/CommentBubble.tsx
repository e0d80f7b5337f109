import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { Avatar } from '@/core/people/Avatar';
import { fullName } from '@/core/people/person';
import { PersonName } from '@/core/people/PersonName';
import type { CommentRecord } from '@/core/records/opinions';
import { RenderRichText } from '@/core/text/RenderRichText';
import { color } from '@/core/theme/color';
import { compactTarget, radius, space, MIN_TOUCH_SIZE, textStyles, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { TouchArea } from '@/core/ui/TouchArea';
import { CommentDate } from './CommentDate';
import { CommentMedia } from './CommentMedia';
import { commentText, useTrim } from './content';

type Props = {
  comment: CommentRecord;
  /** On a profile, the author's profile replaces the current one. */
  isOnProfile?: boolean;
  /** The maximum length of the name beside the label "Suggestion". */
  suggesterLength?: number;
  /** Shown at the bottom. */
  children?: ReactNode;
};

/** The distance from the edge of the row to the bubble. */
export const BESIDE_AVATAR = MIN_TOUCH_SIZE + space.xs;

/** The author, the text and the age of a comment. */
export function CommentBubble({ comment, isOnProfile, suggesterLength = 10, children }: Props) {
  const { fill } = useTheme();
  const navigation = useAppNavigation();
  const author = comment.user ?? {};
  const name = fullName(author);
  const isSuggestion = comment.com_type === 's';
  // `PersonName` shows both names, so the shortened full name replaces the first, and the second is empty.
  const shownAuthor = { ...author, user_surname: useTrim(name, isSuggestion ? suggesterLength : 30), user_name: '' };

  function openProfile() {
    const params = { user_id: comment.com_user, user_surname: name };
    if (isOnProfile) navigation.replaceUnlessFirst('Profil', params);
    else navigation.push('Profil', params);
  }

  return (
    <View style={styles.row}>
      <TouchArea onPress={openProfile} style={styles.avatar}>
        <View style={styles.ring}>
          <Avatar person={author} />
        </View>
      </TouchArea>
      <View style={[styles.bubble, { backgroundColor: fill }]}>
        <Touch testID="comment-author" onPress={openProfile} style={styles.author}>
          <PersonName person={shownAuthor} style={styles.name} />
          {isSuggestion && (
            <Text type="note" weight="500" color={color.white} style={styles.suggestion}>
              Suggestion
            </Text>
          )}
          <CommentDate com_date_created={comment.com_date_created} />
        </Touch>
        <RenderRichText text={commentText(comment)} style={textStyles.item} />
        <CommentMedia comment={comment} />
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: space.xs },
  avatar: { width: MIN_TOUCH_SIZE, minHeight: MIN_TOUCH_SIZE, alignItems: 'center', justifyContent: 'center' },
  ring: {
    width: Math.min(MIN_TOUCH_SIZE, wp(38)),
    borderWidth: 1,
    borderColor: color.primary,
    borderRadius: radius.round,
  },
  bubble: {
    flex: 1,
    minWidth: 0,
    borderRadius: radius.dialog,
    paddingHorizontal: space.m,
    paddingTop: space.s,
    paddingBottom: space.xs,
  },
  author: { ...compactTarget, flexDirection: 'row', alignItems: 'center', gap: space.xs },
  name: { flex: 1, minWidth: 0 },
  suggestion: {
    paddingHorizontal: space.s,
    borderRadius: radius.card,
    overflow: 'hidden',
    backgroundColor: color.primary,
  },
});
