import type { NotificationRecord } from '@/core/records/notifications';
import { NOTIFICATIONS } from '../core/notificationEvents';
import type { View } from '../core/routes';
import type { StoredNotification } from '../rows/notifications';
import { opinionRecord } from './opinions';
import { userOf, userRow } from './people';
import { canSee } from './visibility';

export function notificationRecord(view: View, row: StoredNotification): NotificationRecord {
  const { state } = view;
  const [type, french, english] = NOTIFICATIONS[row.notif_event];
  const sender = userOf(state, row.notif_from);
  const names = `${sender.user_surname} ${sender.user_name}`; // the app removes exactly this prefix
  const opinion = state.opinions.get(row.notif_opid);
  const agora = state.agoras.get(row.notif_agoid);
  const gift = state.giftTypes.find((giftType) => giftType.type_recom_id === row.notif_gift);
  return {
    notif_id: row.notif_id,
    notif_type: type,
    notif_from: row.notif_from,
    user_from: userRow(view, row.notif_from),
    notif_created: row.notif_created,
    notif_content_fr: `${names} ${french}`,
    notif_content_en: row.notif_french_only ? '' : `${names} ${english}`,
    notif_comtext: row.notif_comtext,
    notif_message: row.notif_message,
    notif_opid: row.notif_opid,
    notif_agoid: row.notif_agoid,
    notif_story_id: row.notif_story_id,
    notif_state: row.opened, // both flags always have the same value
    notif_local_state: row.opened,
    opinion: opinion && canSee(view, opinion) ? opinionRecord(view, opinion) : null,
    recompense: gift ? { type: gift } : null,
    soutien: state.reactions.get(row.notif_reaction) ?? null,
    agora: agora ? { ago_id: agora.ago_id, ago_title: agora.ago_title, ago_picture: agora.ago_picture } : null,
  };
}
