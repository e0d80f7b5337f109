import type { OpinionRecord } from '@/core/records/opinions';
import type { HeaderSetting } from './cardSetting';

/** The value of `role` for administrators of an agora. */
const ADMINISTRATOR = 2;

export type MenuEntry = keyof ReturnType<typeof conditionsOf>;

function conditionsOf(opinion: OpinionRecord, user_id: number, setting: HeaderSetting) {
  const { sourceFrom, isDetail, is_share_opinion, isUserMuted, role } = setting;
  const isAuthor = opinion.sond_user === user_id;
  const mayPin = isAuthor && sourceFrom === 'Profil' && !isDetail && !is_share_opinion;
  const hasPollReport = opinion.sond_gold && opinion.options?.length; // only gold users get it
  const isByUnmutedAuthor = !isAuthor && !isUserMuted;
  return {
    bookmark: true,
    pin: mayPin && !opinion.sond_pinned,
    unpin: mayPin && opinion.sond_pinned,
    muteAuthor: isByUnmutedAuthor,
    hide: isByUnmutedAuthor && !opinion.user_sond_muted,
    showAgain: isByUnmutedAuthor && opinion.user_sond_muted,
    report: !isAuthor,
    unMuteAuthor: !isAuthor && isUserMuted,
    pollReport: isAuthor && hasPollReport,
    edit: isAuthor,
    sponsor: isAuthor && !opinion.sond_sponsored,
    sponsoringReport: isAuthor && opinion.sond_sponsored,
    delete: isAuthor || role === ADMINISTRATOR,
  };
}

/** The menu entries for this user, in order, without the downloads above them. */
export const menuEntries = (opinion: OpinionRecord, user_id: number, setting: HeaderSetting) =>
  Object.entries(conditionsOf(opinion, user_id, setting)).flatMap(([entry, isOffered]) =>
    isOffered ? [entry as MenuEntry] : [],
  );
