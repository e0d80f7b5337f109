import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { PreviewReactions } from '@/core/reactions/PreviewReactions';
import { ReactionPicture } from '@/core/reactions/ReactionPicture';
import { Reactions } from '@/core/reactions/Reactions';
import { ReactionTouch } from '@/core/reactions/ReactionTouch';
import { ownReaction, type Reactable } from '@/core/reactions/reactionTypes';
import type { CommentRecord, OpinionRecord, Reaction, ReactionType } from '@/core/records/opinions';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { OpenButton } from './OpenButton';
import { Section } from './Section';

const crowd = { soutiens_count: 148_512, sond_like_count: 128_400, sond_love_count: 15_300, sond_haha_count: 4812 };

export function ReactionSamples({ opinion, comment }: { opinion: OpinionRecord; comment: CommentRecord }) {
  const anchor = useRef<View>(null);
  return (
    <Section title="ReactionTouch (press long; nothing is sent), Reactions">
      <View style={styles.row}>
        <Sample initialRecord={opinion} />
        <Sample initialRecord={comment} />
        <Sample initialRecord={{ ...opinion, ...crowd, soutiens: [] }} />
      </View>
      <View ref={anchor} collapsable={false}>
        <OpenButton title="Reactions">
          {(open, close) => open && <Reactions record={opinion} anchor={anchor} onPick={close} onClose={close} />}
        </OpenButton>
      </View>
    </Section>
  );
}

function Sample({ initialRecord }: { initialRecord: Reactable }) {
  const { quiet, highlight } = useTheme();
  const [own, setOwn] = useState<ReactionType | undefined>(ownReaction(initialRecord));
  const record = { ...initialRecord, soutiens: own ? [{ sout_type: own } as Reaction] : [] };
  return (
    <ReactionTouch record={record} onPress={() => setOwn(own ? undefined : 'LIKE')} onPick={setOwn}>
      {own ? <ReactionPicture type={own} size={26} /> : <Icon name="thumbs-up" color={quiet} />}
      <Text type="label" color={own ? highlight : quiet}>
        {record.soutiens_count}
      </Text>
      <PreviewReactions record={record} />
    </ReactionTouch>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between' } });
