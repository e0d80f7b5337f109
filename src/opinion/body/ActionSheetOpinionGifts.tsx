import { useEffect } from 'react';
import { isNotFound, mayHaveSucceeded } from '@/core/api/ApiFailure';
import { withGoneCheck } from '@/core/api/goneCheck';
import { fetchOpinionDetail, opinionQuery } from '@/core/cache/opinionQuery';
import { patchOpinion } from '@/core/cache/patchers';
import { queryClient } from '@/core/cache/queryClient';
import { postGift } from '@/core/coins/gifts';
import { GiftSheet } from '@/core/coins/GiftSheet';
import type { OpinionRecord } from '@/core/records/opinions';
import { showGoneAlert } from '@/core/ui/showFailure';
import type { GiftType, OpinionGiftAnswer } from '@/core/records/wallet';

const reload = (sond_id: number) => void queryClient.prefetchQuery(opinionQuery(sond_id));

/**
 * Sends a gift, and patches only the fields that a gift changes: the rest of the answer may be older than a pending
 * change.
 */
async function sendGift(sond_id: number, gift: GiftType) {
  try {
    const { datas } = await withGoneCheck(postGift<OpinionGiftAnswer>({ recom_sond_id: sond_id }, gift), () =>
      fetchOpinionDetail(sond_id),
    );
    if (datas?.sond_total_recompense === undefined) return reload(sond_id);
    const { sond_total_recompense, sond_gifts_given = 1 } = datas;
    patchOpinion({ sond_id, sond_total_recompense, sond_gifts_given });
  } catch (failure) {
    if (mayHaveSucceeded(failure)) reload(sond_id);
    throw failure;
  }
}

type Props = { opinion: OpinionRecord; open: boolean; onClose: () => void };

/** Lets the user send the opinion's author a gift. */
export function ActionSheetOpinionGifts({ opinion, open, onClose }: Props) {
  const { sond_id } = opinion;
  // If the opinion no longer exists, an alert says so before the user chooses a gift.
  useEffect(() => {
    if (open) queryClient.fetchQuery(opinionQuery(sond_id)).catch((failure) => isNotFound(failure) && showGoneAlert());
  }, [open, sond_id]);

  return (
    <GiftSheet open={open} onClose={onClose} receiver={opinion.user ?? {}} give={(gift) => sendGift(sond_id, gift)} />
  );
}
