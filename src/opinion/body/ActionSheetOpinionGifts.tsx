import { useEffect } from 'react';
import { ApiFailure } from '@/core/api/ApiFailure';
import { opinionQuery } from '@/core/cache/opinionQuery';
import { changeOpinion } from '@/core/cache/optimistic';
import { queryClient } from '@/core/cache/queryClient';
import { postGift } from '@/core/coins/gifts';
import { GiftSheet } from '@/core/coins/GiftSheet';
import type { OpinionRecord } from '@/core/records/opinions';
import type { GiftType, OpinionGiftAnswer } from '@/core/records/wallet';

/** The gift keeps its turn among the opinion's changes, and its answer reaches every list. */
const giveFor = (opinion: OpinionRecord, gift: GiftType) =>
  new Promise((resolve, reject) => {
    void changeOpinion(opinion, {
      send({ sond_id }) {
        const request = postGift<OpinionGiftAnswer>({ recom_sond_id: sond_id }, gift);
        resolve(request);
        return request;
      },
      onFailure: reject, // its turn never came
    }).then(() => reject(new ApiFailure('aborted', 'Aborted'))); // or the session ended first
  });

type Props = { opinion: OpinionRecord; open: boolean; onClose: () => void };

/** Thanks an opinion's author with a gift. */
export function ActionSheetOpinionGifts({ opinion, open, onClose }: Props) {
  const { sond_id } = opinion;
  useEffect(() => {
    if (open) void queryClient.prefetchQuery(opinionQuery(sond_id));
  }, [open, sond_id]);

  return (
    <GiftSheet open={open} onClose={onClose} receiver={opinion.user ?? {}} give={(gift) => giveFor(opinion, gift)} />
  );
}
