import { StyleSheet, View } from 'react-native';
import { MAX_CHOICES, ownChoice, shareOfVotes, voteInComment } from '@/core/reactions/vote';
import { VoteBar } from '@/core/reactions/VoteBar';
import type { CommentRecord, PollOption } from '@/core/records/opinions';
import { color } from '@/core/theme/color';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { RadioCircle } from '@/core/ui/RadioButton';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import type { CommentedOpinion } from './commentedOpinion';
import { isPending } from './input/pending';

type Props = { opinion: CommentedOpinion; comment: CommentRecord };

/** The poll of a comment: its choices and the number of votes. */
export function CommentPoll({ opinion, comment }: Props) {
  const { quiet } = useTheme();
  const total = Number(comment.votes_count) || 0;
  return (
    <View style={styles.poll}>
      {comment.options.slice(0, MAX_CHOICES).map((option) => (
        <CommentOptions key={option.opt_id} opinion={opinion} comment={comment} option={option} />
      ))}
      <View style={styles.line}>
        <Icon name="check-square" size={16} color={ownChoice(comment) ? color.success : quiet} />
        <Text type="label" color={quiet}>{`${total} ${total > 1 ? 'votes' : 'vote'}`}</Text>
      </View>
    </View>
  );
}

/** One choice with its result. */
function CommentOptions({ opinion, comment, option }: Props & { option: PollOption }) {
  const { accent, colors } = useTheme();
  const isChosen = ownChoice(comment) === option.opt_id;
  const share = shareOfVotes(option.votes_count, comment.votes_count);
  const percentage = `${Math.round(share * 100)}%`;
  return (
    <Touch
      pressEffect="dim"
      role="radio"
      aria-checked={isChosen}
      aria-label={`${option.opt_libelle}, ${percentage}`}
      busy={isPending(comment)}
      onPress={() => void voteInComment(opinion, comment, option.opt_id)}
      style={[styles.choice, { borderColor: accent, backgroundColor: colors.backgroundColor }]}
    >
      <View style={styles.line}>
        <RadioCircle isSelected={isChosen} />
        <Text weight="700" color={accent} numberOfLines={10} style={styles.label}>
          {option.opt_libelle}
        </Text>
      </View>
      <View style={styles.line}>
        <VoteBar progress={share} />
        <Text type="label" weight="700" color={accent} style={styles.percentage}>
          {percentage}
        </Text>
      </View>
    </Touch>
  );
}

const styles = StyleSheet.create({
  poll: { gap: space.s, paddingVertical: space.xs },
  choice: {
    gap: space.xs,
    borderWidth: 1,
    borderRadius: radius.card,
    paddingVertical: space.s,
    paddingHorizontal: space.m,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  label: { flex: 1 },
  percentage: { minWidth: wp(38), textAlign: 'right', fontVariant: ['tabular-nums'] },
});
