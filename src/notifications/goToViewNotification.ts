import type { AppNavigation } from '@/core/navigation/useAppNavigation';
import { findInTray } from '@/core/people/personStories';
import type { NotificationRecord } from '@/core/records/notifications';
import { session } from '@/core/session/session';
import { NOTIFICATION_TYPE } from './notificationType';

type Navigation = Pick<AppNavigation, 'navigate' | 'push'>;

export function goToProfil({ notif_from, user_from }: NotificationRecord, { push }: Navigation) {
  push('Profil', { user_id: notif_from, user_surname: user_from.user_surname, user_name: user_from.user_name });
}

function openChat({ notif_from, user_from }: NotificationRecord, { push }: Navigation) {
  const { profile, ...sender } = user_from;
  push('OneToOneMessage', {
    user_to_tchat_with_id: notif_from,
    user_to_tchat_with: { ...sender, prof_picture: profile?.prof_picture ?? null },
  });
}

/** Opens the author's current stories. If the stored tray has none, or lacks the new story, opens only that one. */
function goToStory({ notif_from, notif_story_id }: NotificationRecord, { navigate }: Navigation) {
  const story = findInTray(notif_from);
  const isTrayCurrent = story?.stories.some(({ story_id }) => story_id >= (notif_story_id ?? 0));
  if (story && isTrayCurrent) navigate('StoryDetails', { story, storiesList: [story] });
  else if (notif_story_id) navigate('StorySearch', { story_id: notif_story_id });
}

/** Opens the screen to which the notification refers, if there is one. */
export function goToViewNotification(notification: NotificationRecord, navigation: Navigation) {
  const { notif_type, notif_opid, notif_agoid } = notification;
  const openOpinion = (sond_id: number) => navigation.navigate('ViewOpinion', { sond_id, sourceFrom: 'Notification' });

  switch (notif_type) {
    case NOTIFICATION_TYPE.opinion:
      if (notif_opid) openOpinion(notif_opid);
      return;
    case NOTIFICATION_TYPE.audience: {
      const { user_id, user_name, user_surname, user_username, profile } = session.state().user;
      const { prof_picture } = profile;
      navigation.navigate('Audience', {
        user_id,
        user_name,
        user_surname,
        user_username,
        prof_picture,
        sourceFrom: 'notification',
      });
      return;
    }
    case NOTIFICATION_TYPE.agora:
      if (notif_agoid) navigation.navigate('DetailAgora', { ago_id: notif_agoid });
      return;
    case NOTIFICATION_TYPE.message:
      openChat(notification, navigation);
      return;
    case NOTIFICATION_TYPE.gift:
    case NOTIFICATION_TYPE.opinionReaction:
      if (notif_opid) openOpinion(notif_opid);
      else openChat(notification, navigation);
      return;
    case NOTIFICATION_TYPE.birthday:
      goToProfil(notification, navigation);
      return;
    case NOTIFICATION_TYPE.story:
      goToStory(notification, navigation);
      return;
    case NOTIFICATION_TYPE.buddyAccepted:
    case NOTIFICATION_TYPE.welcome:
      return;
    default:
      notif_type satisfies never;
  }
}
