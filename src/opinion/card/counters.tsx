import { StyleSheet } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { OpinionRecord } from '@/core/records/opinions';
import { MIN_TOUCH_SIZE, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { icon_android, icon_vokari_gris } from '@/core/ui/assets';
import { Icon } from '@/core/ui/Icon';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import { renderPicture } from '@/platform/picture';
import { PlainView } from '@/platform/plain';
import { Count, counterStyles, countOf, useCounterColor } from './Count';
import type { CardSetting } from './cardSetting';

// The counts include everybody. An opinion's `comments`, `suggestions` and `get_user_vote` are only the viewer's own.

type Props = { opinion: OpinionRecord };

/** Switches the input below between a comment and a suggestion. */
export function SondSuggestCounter({ opinion, isOn, onPress }: Props & { isOn: boolean; onPress: () => void }) {
  const { accent, quiet } = useTheme();
  const hasSuggested = !!opinion.suggestions?.length;
  const color = hasSuggested || isOn ? accent : quiet;
  const count = countOf(opinion.suggestions_count);
  return (
    <Touch
      role="switch"
      aria-checked={isOn}
      aria-label={`Suggestions, ${count}`}
      onPress={onPress}
      style={counterStyles.row}
    >
      <Icon set="Ionicons" name={hasSuggested ? 'hand-right' : 'hand-right-outline'} size={26} color={color} />
      <Count value={count} color={color} />
    </Touch>
  );
}

/** Only shows the number of votes. Users vote in the poll itself. */
export function SondVoteCounter({ opinion }: Props) {
  const inLanguage = useInLanguage();
  const { colors, quiet } = useTheme();
  const hasVoted = !!opinion.get_user_vote?.length;
  const color = useCounterColor(hasVoted);
  const count = countOf(opinion.votes_count);
  const state = hasVoted ? inLanguage(', vous avez voté', ', you have voted') : '';
  return (
    <PlainView
      accessible
      role="img"
      accessibilityLabel={`Votes, ${count}${state}`}
      style={[counterStyles.row, styles.votes]}
    >
      <Icon
        set="Ionicons"
        name={hasVoted ? 'checkbox' : 'square-outline'}
        size={26}
        color={hasVoted ? colors.success : quiet}
      />
      <Count value={count} color={color} />
    </PlainView>
  );
}

/** The number of comments and suggestions. A tap opens the detail screen, which lists them. */
export function SondCommentCounter({ opinion, sourceFrom }: Props & Pick<CardSetting, 'sourceFrom'>) {
  const inLanguage = useInLanguage();
  const { navigate } = useAppNavigation();
  const hasCommented = !!opinion.comments?.length;
  const color = useCounterColor(hasCommented);
  const count = countOf(opinion.comments_count) + countOf(opinion.suggestions_count);
  return (
    <Touch
      aria-label={`${inLanguage('Commentaires', 'Comments')}, ${count}`}
      onPress={() => navigate('ViewOpinion', { sond_id: opinion.sond_id, sourceFrom })}
      style={counterStyles.row}
    >
      {renderPicture({
        source: hasCommented ? icon_android : icon_vokari_gris, // the app's logo, in colour or grey
        accessibilityLabel: '',
        style: styles.logo,
      })}
      <Count value={count} color={color} />
    </Touch>
  );
}

const styles = StyleSheet.create({ votes: { minWidth: MIN_TOUCH_SIZE }, logo: { width: wp(25), height: wp(25) } });
