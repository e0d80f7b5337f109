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
  /** In the column over a clip: white, the count under the thumb. */
  isOnClip?: boolean;
};

/** The viewer's reaction and the count of all, under the pictures of those most given. */
export function SondLikeCounter({ opinion, isOnClip = false }: Props) {
  const own = ownReaction(opinion);
  const color = useCounterColor(!!opinion.soutiens?.length, isOnClip);
  const look = (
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
        {isOnClip ? <PlainView style={counterStyles.column}>{look}</PlainView> : look}
      </ReactionTouch>
      <PreviewReactions record={opinion} style={[styles.preview, isOnClip && styles.overClip]} />
    </PlainView>
  );
}

const styles = StyleSheet.create({
  // Out of the flow: the first reaction moves nothing.
  preview: { position: 'absolute', top: -space.s, pointerEvents: 'none' },
  overClip: { top: -space.l, alignSelf: 'center' },
});
