import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { opinionKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { storage } from '@/core/storage/storage';
import { setNewestSeenInAgora } from '@/opinion/feeds/lastOpinions';
import type { OpinionPages } from '@/opinion/feeds/snapshots';

/** One agora is polled for new opinions: that in view, though another was loaded later in another tab. */
export function useAgoraPoll(ago_id: number) {
  useFocusEffect(
    useCallback(() => {
      const list = queryClient.getQueryData<OpinionPages>(opinionKeys.agora(ago_id));
      const isMarked = storage.lastOpinionsSondCreatedAtAgora.get()?.ago_id === ago_id;
      if (list && !isMarked) setNewestSeenInAgora(ago_id, list.pages[0]?.data[0]);
    }, [ago_id]),
  );
}
