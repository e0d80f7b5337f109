import { useEffect } from 'react';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { reloadWhole } from './reloadWhole';

/** The link of a tapped push that has led to this agora, maybe while it was open, is followed once. */
export function useFollowedLink(ago_id: number) {
  const link = useStored(storage.notificationDeeplink) ?? '';
  const isOurs = /\/agora\/(\d+)(?!.*\/requests)/.exec(link)?.[1] === String(ago_id);
  useEffect(() => {
    if (!isOurs) return;
    storage.notificationDeeplink.set('');
    void reloadWhole(ago_id);
  }, [isOurs, ago_id]);
}
