import type { AppNavigation } from '@/core/navigation/useAppNavigation';
import { findInTray } from '@/core/people/personStories';
import type { NotificationRecord } from '@/core/records/notifications';
import { session } from '@/core/session/session';

type Way = Pick<AppNavigation, 'navigate' | 'push'>;

export function goToProfil({ notif_from, user_from }: NotificationRecord, { push }: Way) {
  push('Profil', { user_id: notif_from, user_surname: user_from.user_surname, user_name: user_from.user_name });
}

function openChat({ notif_from, user_from }: NotificationRecord, { push }: Way) {
  const { profile, ...sender } = user_from;
  push('OneToOneMessage', {
    user_to_tchat_with_id: notif_from,
    user_to_tchat_with: { ...sender, prof_picture: profile?.prof_picture ?? null },
  });
}

/** Those that the tray still holds, else the one alone. */
function goToStory({ notif_from, notif_story_id }: NotificationRecord, { navigate }: Way) {
  const story = findInTray(notif_from);
  if (story) navigate('StoryDetails', { story, storiesList: [story] });
  else if (notif_story_id) navigate('StorySearch', { story_id: notif_story_id });
}

/** Opens what the notification is about. Some are about nothing that could be opened. */
export function goToViewNotification(notification: NotificationRecord, way: Way) {
  const { notif_type, notif_opid, notif_agoid } = notification;
  const openOpinion = (sond_id: number) => way.navigate('ViewOpinion', { sond_id, sourceFrom: 'Notification' });

  switch (notif_type) {
    case 0:
      if (notif_opid) openOpinion(notif_opid);
      return;
    case 1: {
      const { user_id, user_name, user_surname, user_username, profile } = session.state().user;
      const { prof_picture } = profile;
      way.navigate('Audience', {
        user_id,
        user_name,
        user_surname,
        user_username,
        prof_picture,
        sourceFrom: 'notification',
      });
      return;
    }
    case 2:
      if (notif_agoid) way.navigate('DetailAgora', { ago_id: notif_agoid });
      return;
    case 3:
      openChat(notification, way);
      return;
    case 4:
    case 10:
      if (notif_opid) openOpinion(notif_opid);
      else openChat(notification, way);
      return;
    case 6:
      goToProfil(notification, way);
      return;
    case 14:
      goToStory(notification, way);
      return;
    case 5:
    case 18:
      return;
    default:
      notif_type satisfies never;
  }
}
