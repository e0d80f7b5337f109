import { StyleSheet } from 'react-native';
import { PreviewReactions } from '@/core/reactions/PreviewReactions';
import { react, toggleReaction } from '@/core/reactions/react';
import { ReactionPicture } from '@/core/reactions/ReactionPicture';
import { ReactionTouch } from '@/core/reactions/ReactionTouch';
import { ownReaction } from '@/core/reactions/reactionTypes';
import type { OpinionRecord } from '@/core/records/opinions';
import { space, wp } from '@/core/theme/size';
import { Icon } from '@/core/ui/Icon';
import { PlainView } from '@/platform/plain';
import { Count, counterStyles, countOf, useCounterColor } from './Count';

type Props = {
  opinion: OpinionRecord;
  /** In the column over a clip: white, with the count below the icon. */
  isOnClip?: boolean;
};

/** The user's own reaction and the total count. The most frequent reactions are shown above. */
export function SondLikeCounter({ opinion, isOnClip = false }: Props) {
  const own = ownReaction(opinion);
  const color = useCounterColor(!!opinion.soutiens?.length, isOnClip);
  const content = (
    <>
      {own && own !== 'LIKE' ? (
        <ReactionPicture type={own} size={wp(26)} />
      ) : (
        <Icon set="MaterialCommunityIcons" name={own ? 'thumb-up' : 'thumb-up-outline'} size={26} color={color} />
      )}
      <Count value={countOf(opinion.soutiens_count)} color={color} isOnClip={isOnClip} />
    </>
  );
  return (
    <PlainView>
      <ReactionTouch
        record={opinion}
        onPress={() => toggleReaction(opinion)}
        onPick={(type) => react(opinion, type)}
        style={isOnClip && counterStyles.column}
      >
        {isOnClip ? <PlainView style={counterStyles.column}>{content}</PlainView> : content}
      </ReactionTouch>
      <PreviewReactions record={opinion} style={[styles.preview, isOnClip && styles.overClip]} />
    </PlainView>
  );
}

const styles = StyleSheet.create({
  // Positioned absolutely, so that the first reaction doesn't move the layout.
  preview: { position: 'absolute', top: -space.s, pointerEvents: 'none' },
  overClip: { top: -space.l, alignSelf: 'center' },
});
