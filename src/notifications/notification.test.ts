import type { NotificationRecord } from '@/core/records/notifications';
import type { User } from '@/core/records/profile';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { reactionPictures } from '@/core/ui/pictureSets';
import type { Language } from '@/i18n/texts';
import { goToViewNotification } from './goToViewNotification';
import { kindIconOf } from './kindIcons';
import { addNewest, loadedNotifications, mergeFirstPage } from './notificationList';
import { stripOf } from './strips';
import { requestKindOf, wordingOf } from './wording';

type Fields = Partial<Omit<NotificationRecord, 'user_from' | 'soutien'>> & { by?: [string, string]; reaction?: string };

/** Like the server's sentences, which start with the sender's name. */
function notification({
  by: [user_surname, user_name] = ['Dan', 'Mensah'],
  reaction,
  ...fields
}: Fields): NotificationRecord {
  const names = `${user_surname} ${user_name} `;
  const sender = { user_id: 7, user_surname, user_name, user_username: 'dan', profile: { prof_picture: 'dan.png' } };
  return {
    notif_id: 1,
    notif_type: 0,
    notif_from: 7,
    ...fields,
    notif_content_fr: names + (fields.notif_content_fr ?? 'a partagé votre opinion.'),
    notif_content_en: fields.notif_content_en && names + fields.notif_content_en,
    user_from: sender,
    soutien: reaction && { sout_type: reaction },
  } as unknown as NotificationRecord;
}

it.each<{ language: Language; french: string; english?: string; shown: string } & Fields>([
  { language: 'fr', french: 'a voté.', english: 'voted.', shown: 'a voté.' },
  { language: 'en', french: 'a voté.', english: 'voted.', shown: 'voted.' },
  { language: 'en', french: 'a voté.', english: '', shown: 'a voté.' },
  { language: 'fr', french: 'vous souhaite la bienvenue.', by: ['', 'Radio'], shown: 'vous souhaite la bienvenue.' },
])('shows "$shown" in $language', ({ language, french, english, shown, by }) => {
  expect(wordingOf(notification({ by, notif_content_fr: french, notif_content_en: english }), language)).toBe(shown);
});

const iconOf = (fields: Fields) => {
  const icon = kindIconOf(notification(fields));
  return icon && 'icon' in icon ? `${icon.icon.name} ${icon.color}` : icon;
};

it.each<{ french: string; english?: string; icon: string } & Fields>([
  { french: 'a voté sur votre opinion.', icon: 'checkbox-marked #28a745' },
  { french: 'a aimé votre commentaire.', icon: 'thumb-up #0570E7' },
  { french: 'a aimé votre commentaire.', notif_comtext: 'Commentaire audio', icon: 'mic #FFFFFF' },
  { french: 'a commenté votre opinion.', english: 'commented on your opinion.', icon: 'send #1880a1' },
  { french: 'a répondu à votre commentaire.', icon: 'send #1880a1' },
  { french: 'a laissé un commentaire sous votre opinion.', icon: 'send #1880a1' },
  { french: 'vous a mentionné dans un commentaire.', icon: 'send #1880a1' },
  { french: 'vous avez un top commentaire.', english: 'you have a top comment.', icon: 'telegram #ffd700' },
  { french: 'a fait une suggestion.', icon: 'hand-right #0570E7' },
  { french: 'vous avez une top suggestion.', icon: 'hand-right #ffd700' },
  { french: 'a partagé votre opinion.', icon: 'plus #FFFFFF' },
  // Words in the sender's name are ignored.
  { french: 'a fait une suggestion.', by: ['Christopher', 'Claim'], icon: 'hand-right #0570E7' },
])('shows "$french" with the icon $icon', ({ french, english, icon, ...fields }) => {
  expect(iconOf({ notif_content_fr: french, notif_content_en: english, ...fields })).toBe(icon);
});

it.each([
  { notif_type: 3, icon: 'chatbubbles-sharp #1880a1' },
  { notif_type: 5, icon: 'account-check #28a745' },
  { notif_type: 6, icon: { emoji: '🎂' } },
  { notif_type: 10, reaction: 'LIKE', icon: 'thumb-up #0570E7' },
  { notif_type: 10, reaction: 'SAD', icon: { picture: reactionPictures.sad } },
  { notif_type: 10, reaction: 'BRAVO', icon: null },
  { notif_type: 14, icon: null },
] as const)('marks type $notif_type $reaction', ({ icon, ...fields }) => expect(iconOf(fields)).toEqual(icon));

it.each([
  { notif_type: 1, notif_content_fr: 'vous a envoyé une demande de pote.', request: 'buddy' },
  { notif_type: 1, notif_content_fr: 'est devenu votre fan.', request: null },
  { notif_type: 2, notif_content_fr: 'demande à rejoindre votre agora.', request: 'agora' },
  { notif_type: 2, notif_content_fr: 'vous a invité dans une agora.', request: null },
] as const)('asks for $request: "$notif_content_fr"', ({ request, ...fields }) =>
  expect(requestKindOf(notification(fields))).toBe(request),
);

const opinion = { sond_caption: 'Salut <b>@[Awa Koné](1)</b>', sond_picture: 'a.jpg' };
const video = { sond_caption: '', sond_type: 'video', sond_picture: 'a.mp4', sond_thumbnail: null };
it.each([
  { notif_type: 0, opinion, strip: { caption: opinion.sond_caption, picture: 'a.jpg' } },
  { notif_type: 0, opinion: video, strip: { caption: '', picture: null } },
  { notif_type: 3, notif_message: 'Tu viens ?', strip: { caption: 'Tu viens ?' } },
  { notif_type: 5, strip: null },
  { notif_type: 2, agora: null, strip: { link: 'opinion:viewAgora', picture: null } },
])('type $notif_type has the box $strip', ({ strip, ...fields }) =>
  expect(stripOf(notification(fields as unknown as Fields))).toEqual(strip),
);

describe('opens', () => {
  const person = { user_id: 1, user_surname: 'Awa', user_name: 'Koné', user_username: 'awa' };
  const story = { user_id: 7, stories: [{ story_id: 3 }] };
  beforeEach(() => {
    const awa = { ...person, profile: { prof_user: 1, prof_picture: 'awa.png' } } as unknown as User;
    session.dispatch({ type: 'UPDATE_PROFILE', payload: awa });
    storage.stories.set(null);
  });

  /** The navigation method, the screen and its parameters. */
  function opened(fields: Fields) {
    const calls: unknown[][] = [];
    const by =
      (method: string) =>
      (...to: unknown[]) =>
        void calls.push([method, ...to]);
    goToViewNotification(notification(fields), { navigate: by('navigate'), push: by('push') } as never);
    return calls;
  }
  const chat = {
    user_to_tchat_with_id: 7,
    user_to_tchat_with: expect.objectContaining({ user_username: 'dan', prof_picture: 'dan.png' }),
  };

  it.each<[Fields, unknown[] | null]>([
    [{ notif_type: 0, notif_opid: 12 }, ['navigate', 'ViewOpinion', { sond_id: 12, sourceFrom: 'Notification' }]],
    [{ notif_type: 0, notif_opid: 0 }, null],
    [{ notif_type: 1 }, ['navigate', 'Audience', { ...person, prof_picture: 'awa.png', sourceFrom: 'notification' }]],
    [{ notif_type: 2, notif_agoid: 301 }, ['navigate', 'DetailAgora', { ago_id: 301 }]],
    [{ notif_type: 3 }, ['push', 'OneToOneMessage', chat]],
    [{ notif_type: 4, notif_opid: 12 }, ['navigate', 'ViewOpinion', { sond_id: 12, sourceFrom: 'Notification' }]],
    [{ notif_type: 4 }, ['push', 'OneToOneMessage', chat]],
    [{ notif_type: 5 }, null],
    [{ notif_type: 6 }, ['push', 'Profil', { user_id: 7, user_surname: 'Dan', user_name: 'Mensah' }]],
    [{ notif_type: 10, notif_opid: 12 }, ['navigate', 'ViewOpinion', { sond_id: 12, sourceFrom: 'Notification' }]],
    [{ notif_type: 14, notif_story_id: 3 }, ['navigate', 'StorySearch', { story_id: 3 }]],
    [{ notif_type: 18 }, null],
  ])('%j', (fields, call) => expect(opened(fields)).toEqual(call ? [call] : []));

  it('all stories of the sender that are in the tray', () => {
    storage.stories.set([story] as never);
    expect(opened({ notif_type: 14 })).toEqual([['navigate', 'StoryDetails', { story, storiesList: [story] }]]);
  });
});

it('lists each notification once, newest first', () => {
  const rows = (...ids: number[]) => ids.map((notif_id) => notification({ notif_id }));
  mergeFirstPage({ data: rows(4, 3), nextPage: 2, prevPage: null });
  mergeFirstPage({ data: rows(5, 4, 3), nextPage: 2, prevPage: null });
  addNewest(rows(5, 6, 7)); // the server returns unread ones oldest first
  expect(loadedNotifications().map(({ notif_id }) => notif_id)).toEqual([7, 6, 5, 4, 3]);
});
