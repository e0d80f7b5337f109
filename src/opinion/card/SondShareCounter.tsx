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

/** The number of shares. A tap opens the share dialog, from which the user can open the re-share page. */
export function SondShareCounter({ opinion, isOnClip = false }: Props) {
  const text = useText();
  const [overlay, setOverlay] = useState<'shareDialog' | 'resharePage'>();
  const color = useCounterColor(!!opinion.shares?.length, isOnClip);
  const count = countOf(opinion.shares_count);
  const close = () => setOverlay(undefined);
  return (
    <>
      <Touch
        aria-label={`${text('sharedOpinion:share')}, ${count}`}
        onPress={() => setOverlay('shareDialog')}
        style={isOnClip ? counterStyles.column : counterStyles.row}
      >
        <Icon set="MaterialCommunityIcons" name="share-outline" size={28} color={color} />
        <Count value={count} color={color} isOnClip={isOnClip} />
      </Touch>
      {overlay === 'shareDialog' && (
        <SharedOpinion opinion={opinion} onClose={close} onReshare={() => setOverlay('resharePage')} />
      )}
      {overlay === 'resharePage' && <ModalShareOpinion opinion={opinion} onClose={close} />}
    </>
  );
}
