import { useState } from 'react';
import type { OpinionRecord } from '@/core/records/opinions';
import { Icon } from '@/core/ui/Icon';
import { Touch } from '@/core/ui/Touch';
import { useText } from '@/i18n/i18n';
import { ModalShareOpinion } from '../sharing/ModalShareOpinion';
import { SharedOpinion } from '../sharing/SharedOpinion';
import { Count, counterStyles, countOf, useCounterColor } from './Count';

type Props = {
  opinion: OpinionRecord;
  /** In the column over a clip: white, with the count below the icon. */
  isOnClip?: boolean;
};

/** Opens the share dialog, which leads to the re-share page. */
export function SondShareCounter({ opinion, isOnClip = false }: Props) {
  const text = useText();
  const [opened, open] = useState<'ways' | 'reshare'>();
  const color = useCounterColor(!!opinion.shares?.length, isOnClip);
  const count = countOf(opinion.shares_count);
  const close = () => open(undefined);
  return (
    <>
      <Touch
        aria-label={`${text('sharedOpinion:share')}, ${count}`}
        onPress={() => open('ways')}
        style={isOnClip ? counterStyles.column : counterStyles.row}
      >
        <Icon set="MaterialCommunityIcons" name="share-outline" size={28} color={color} />
        <Count value={count} color={color} isOnClip={isOnClip} />
      </Touch>
      {opened === 'ways' && <SharedOpinion opinion={opinion} onClose={close} onReshare={() => open('reshare')} />}
      {opened === 'reshare' && <ModalShareOpinion opinion={opinion} onClose={close} />}
    </>
  );
}
