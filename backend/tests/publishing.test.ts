import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Attachment, OpinionRecord } from '@/core/records/opinions';
import { DAY, HOUR } from '../core/Clock';
import { testBackend } from '../testBackend';
import { file, form } from './forms';

const text = { sond_caption: 'Bonjour', sond_background: '#FFFFFF', sond_device_os: 'iOS', sond_diffusion: '0' };

test('publishes an opinion with files, a poll and a duration', async (t) => {
  const backend = await testBackend(t);
  const [awa, ben] = [await backend.as('awa'), await backend.as('ben')];
  const latest = async (): Promise<OpinionRecord> =>
    (await awa.get(`api/opinions/${backend.state().opinions.all().at(-1)?.sond_id}`)).body.data;

  const data = form({
    ...text,
    sond_validity: 'ONE_DAY',
    sond_type: 'video',
    sond_picture: file('videos/park-morning.mp4', 'video/*', 'video'),
    sond_thumbnail: file('videos/park-morning.jpg'),
    sond_duration: '8.5',
    sond_filename: 'voice note',
    sond_audio: file('audio/late-train.m4a', 'audio/*', 'audio'),
    attachment_type_1: 'image',
    attachment_1: file('photos/kite.jpg'),
    attachment_type_2: 'image',
    attachment_2: file('photos/fig.jpg'),
    opt_libelle1: 'Oui',
    opt_type1: 'image',
    opt_image1: file('photos/fig.jpg'),
    opt_libelle3: 'Non',
  });
  const { countries } = backend.state();
  data.append('countries[]', String(countries[0]?.ip_country_id));
  data.append('countries[]', String(countries[1]?.ip_country_id));
  assert.equal((await awa.post('api/opinions/v2/store', data)).body.success, true);
  const created = await latest();
  assert.match(created.sond_picture ?? '', /\.mp4$/);
  assert.match(created.sond_thumbnail ?? '', /\.jpg$/);
  assert.deepEqual([created.sond_type, created.sond_duration, created.sond_filename], ['video', 8.5, 'voice note']);
  assert.deepEqual(
    created.options.map((option) => [option.opt_libelle, option.opt_type]),
    [
      ['Oui', 'image'],
      ['Non', null],
    ],
  );
  assert.equal(created.can_user_vote, 0); // awa doesn't live in one of the two countries
  assert.equal(Date.parse(created.sond_finished_at) - Date.parse(created.sond_publishing), DAY);

  // The numbers of an edit refer to the stored files: this replaces the second file and adds a third.
  const { sond_id } = created;
  const urls = (attachments: Attachment[]) => attachments.map((attachment) => attachment.attach_url);
  const edit = { ...text, sond_id: String(sond_id), sond_caption: 'Bonsoir' };
  const change = form({ ...edit, attachment_2: file('photos/calf.jpg'), attachment_3: file('photos/cow.jpg') });
  assert.equal((await ben.post(`api/opinions/${sond_id}/update`, form(edit))).body.success, false);
  await awa.post(`api/opinions/${sond_id}/update`, change);
  const edited = await latest();
  assert.deepEqual([edited.sond_caption, edited.attachments.length], ['Bonsoir', 3]);
  assert.equal(urls(edited.attachments)[0], urls(created.attachments)[0]);
  assert.notEqual(urls(edited.attachments)[1], urls(created.attachments)[1]);
  assert.equal(edited.sond_picture, created.sond_picture);
  for (const path of ['v2/store', `${sond_id}/update`]) {
    assert.equal((await awa.post(`api/opinions/${path}`, {})).status, 422, 'without words');
  }
  assert.equal((await latest()).sond_caption, 'Bonsoir');

  await awa.delete(`api/opinions/${sond_id}/delete_media?media_type=audio`, {});
  await awa.delete(`api/opinions/${sond_id}/delete_media?media_type=`, {});
  const bare = await latest();
  assert.deepEqual([bare.sond_audio, bare.sond_picture, bare.sond_type], [null, null, null]);
});

test('publishes a scheduled opinion at its time, and refuses a second re-share', async (t) => {
  const backend = await testBackend(t);
  const ben = await backend.as('ben');
  const time = new Date(Date.now() + 3 * HOUR);
  const twoDigits = (number: number) => String(number).padStart(2, '0');
  const planned = {
    ...text,
    sond_activity: 'PLANNED_OPINION',
    sond_publishing_date: `${time.getFullYear()}-${twoDigits(time.getMonth() + 1)}-${twoDigits(time.getDate())}`,
    sond_publishing_time: `${twoDigits(time.getHours())}:${twoDigits(time.getMinutes())}`,
  };
  await ben.post('api/opinions/v2/store', form(planned));
  const queued: OpinionRecord = (await ben.get('api/opinions/queued?page=1')).body.data.data.at(-1);
  assert.ok(Math.abs(Date.parse(queued.sond_created_at) - time.getTime()) < 60_000);
  const home = async () => (await ben.get('api/opinions/v2/welcome?page=1')).body.opinions.data[0] as OpinionRecord;
  assert.notEqual((await home()).sond_id, queued.sond_id);
  await ben.post('dev/clock', { ms: 3 * HOUR });
  assert.equal((await home()).sond_id, queued.sond_id);

  const awa = await backend.as('awa');
  const share = () => awa.post('api/opinions/v2/share', form({ ...text, sond_id: String(queued.sond_id) }));
  assert.deepEqual([(await share()).body.success, (await share()).body.success], [true, false]);
  const shared = await home();
  assert.deepEqual([shared.sond_user, shared.shared_opinion_data?.sond_id], [awa.id, queued.sond_id]);
  const [notice] = (await ben.get('api/paginated_notifs?page=1')).body.notifications.data;
  assert.equal(notice.notif_content_en, 'Awa Koné shared your opinion.');
});
