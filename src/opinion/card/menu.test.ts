import type { OpinionRecord } from '@/core/records/opinions';
import { downloadsOf } from './downloads';
import { menuEntries } from './menuEntries';
import type { HeaderSetting } from './cardSetting';

const [AUTHOR, STRANGER] = [1, 2];

test.each<[number, object, HeaderSetting, string]>([
  [AUTHOR, { sond_gold: 1, options: [] }, {}, 'bookmark edit sponsor delete'],
  [AUTHOR, { sond_gold: 1, options: [{}], sond_sponsored: 1 }, {}, 'bookmark pollReport edit sponsoringReport delete'],
  [AUTHOR, {}, { sourceFrom: 'Profil' }, 'bookmark pin edit sponsor delete'],
  [AUTHOR, { sond_pinned: 1 }, { sourceFrom: 'Profil' }, 'bookmark unpin edit sponsor delete'],
  [AUTHOR, {}, { sourceFrom: 'Profil', is_share_opinion: true }, 'bookmark edit sponsor delete'],
  [STRANGER, {}, { sourceFrom: 'Profil' }, 'bookmark muteAuthor hide report'],
  [STRANGER, { user_sond_muted: 1 }, { role: 2 }, 'bookmark muteAuthor showAgain report delete'],
  [STRANGER, {}, { isUserMuted: true, role: 1 }, 'bookmark report unMuteAuthor'],
])('viewer %i of %j in %j is offered: %s', (viewer, fields, setting, offered) => {
  expect(menuEntries({ sond_user: AUTHOR, ...fields } as OpinionRecord, viewer, setting).join(' ')).toBe(offered);
});

const attached = (...kinds: string[]) => kinds.map((attach_type) => ({ attach_type, attach_url: 'https://x/file' }));
const main = (sond_type: string) => ({ sond_type, sond_picture: 'https://x/main' });

test.each<[object, string]>([
  [{ ...main('video'), attachments: attached('video', 'video') }, 'video 1, video 2, video 3'],
  [{ ...main('image'), attachments: attached('video', 'video') }, 'image, video, video 2'],
  [{ sond_audio: 'https://x/a', attachments: attached('image', 'audio', 'document') }, 'audio 1, audio 2, image'],
  [{ sond_audio: 'null' }, ''],
  [{ ...main('image'), sond_audio: 'https://x/a', sond_media_download: 0 }, ''],
])('downloads, case %#', (fields, names) => {
  expect(
    downloadsOf(fields as OpinionRecord)
      .map(({ name }) => name)
      .join(', '),
  ).toBe(names);
});
