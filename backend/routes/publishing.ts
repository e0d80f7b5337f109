import { addOpinion } from '../core/addOpinion';
import { notFound, refuse } from '../core/answers';
import { attach, attachedTo } from '../core/attachments';
import { DURATIONS } from '../core/durations';
import type { Fields } from '../core/Fields';
import type { StoredMedia } from '../core/Media';
import { notify } from '../core/notify';
import { routes, type Call } from '../core/routes';
import { storeMedia } from '../core/storeMedia';
import type { StoredOpinion } from '../rows/opinions';
import type { State } from '../state';
import { isMember, isPublished, ownOpinion, visibleOpinion } from '../views/visibility';

/** Creates, re-shares and edits opinions. */
export default routes({
  'GET api/opinions/durees': () => DURATIONS.map(({ ms: _, ...duration }) => duration),

  'POST api/opinions/v2/store': async (call) => {
    const { state, viewer, body } = call;
    const sharedFields = readCaptionedFields(call);
    const choices = await Promise.all(
      body.numbered('opt_', { separator: '' }).map(async ({ fields }) => ({
        opt_libelle: fields.text('opt_libelle'),
        media: await storeMedia(state, fields, 'opt_image', 'opt_'),
      })),
    );
    const files = await readFiles(state, body);
    const media = await readMainMedia(state, body);
    const audio = await readAudio(state, body);
    const publishedAt = readSchedule(state, body) ?? state.clock.now();
    const { sond_id } = addOpinion(state, {
      ...sharedFields,
      sond_user: viewer.user_id,
      sond_created_at: publishedAt,
      sond_publishing: publishedAt,
      sond_finished_at: addMs(publishedAt, openTimeOf(call)),
      sond_activity: body.text('sond_activity') === 'PLANNED_OPINION' ? 'PLANNED_OPINION' : null,
      media,
      audio,
      countries: viewer.user_gold ? body.ints('countries') : [],
    });
    for (const { opt_libelle, media } of choices) {
      if (opt_libelle) state.options.insert({ opt_opinion: sond_id, opt_comment: null, opt_libelle, media });
    }
    attach(
      state,
      'opinion',
      sond_id,
      files.map(({ media }) => media),
    );
  },

  'POST api/opinions/{sond_id}/update': async (call) => {
    const { state, body } = call;
    const opinion = ownOpinion(call, call.path.sond_id);
    const sharedFields = readCaptionedFields(call);
    const planned = isPublished(call, opinion) ? null : readSchedule(state, body);
    const files = await readFiles(state, body);
    const media = await readMainMedia(state, body);
    const audio = await readAudio(state, body);
    if (planned) {
      const openFor = Date.parse(opinion.sond_finished_at) - Date.parse(opinion.sond_created_at);
      Object.assign(opinion, {
        sond_created_at: planned,
        sond_publishing: planned,
        sond_finished_at: addMs(planned, openFor),
      });
    }
    Object.assign(opinion, sharedFields, {
      media: media ?? opinion.media,
      audio: audio ?? opinion.audio,
      sond_edited_at: state.clock.now(),
    });
    // The numbers refer to the stored files. A new file replaces the one with its number, or is added.
    const stored = attachedTo(state, 'opinion', opinion.sond_id);
    for (const { place, media } of files) {
      const replaced = stored[place - 1];
      if (replaced) Object.assign(replaced, { media, attach_updated_at: state.clock.now() });
      else attach(state, 'opinion', opinion.sond_id, [media]);
    }
  },

  'DELETE api/opinions/{sond_id}/delete_media noSuccessFlag': (call) => {
    const opinion = ownOpinion(call, call.path.sond_id);
    if (call.query.text('media_type') === 'audio') opinion.audio = null;
    else opinion.media = null;
  },

  'DELETE api/opinions/deleteAttachment/{attach_id} noSuccessFlag': (call) => {
    const attachment = call.state.attachments.get(call.path.attach_id);
    if (attachment?.attach_model !== 'opinion') notFound('No such attachment');
    ownOpinion(call, attachment.attach_model_id);
    call.state.attachments.remove(attachment);
  },

  'POST api/opinions/v2/share': async (call) => {
    const { state, viewer, body } = call;
    const me = viewer.user_id;
    const shown = visibleOpinion(call, body.int('sond_id'));
    // A re-share shares its original.
    const source = shown.shared_opinion ? visibleOpinion(call, shown.shared_opinion) : shown;
    const sharedFields = readSharedFields(call);
    const files = await readFiles(state, body);
    if (state.opinions.find((opinion) => opinion.sond_user === me && opinion.shared_opinion === source.sond_id))
      refuse({}, 201); // the status for an opinion that the viewer has already re-shared
    const { sond_id } = addOpinion(state, { ...sharedFields, sond_user: me, shared_opinion: source.sond_id });
    attach(
      state,
      'opinion',
      sond_id,
      files.map(({ media }) => media),
    );
    notify(state, 'share', { from: me, to: source.sond_user, opinion: source.sond_id });
  },
});

/** The fields that all three forms share. Only members can publish in an agora. */
function readSharedFields({ state, viewer, body }: Call) {
  const sond_group = body.int('sond_group') ?? 0;
  if (sond_group !== 0 && !isMember(state, sond_group, viewer.user_id)) refuse();
  const background = body.text('sond_background') ?? '';
  return {
    sond_caption: body.text('sond_caption') ?? '',
    sond_background: /^#[0-9a-f]{6}$/i.test(background) ? background : '#FFFFFF',
    sond_place_name: body.text('sond_place_name'),
    sond_diffusion: body.flag('sond_diffusion'),
    sond_group,
    // If a form lacks these, an edit keeps the stored values, and a new opinion gets the default.
    ...(body.has('sond_media_download') && { sond_media_download: body.flag('sond_media_download') }),
    ...(body.has('sond_device_os') && { sond_device_os: deviceOf(body) }),
  };
}

/** The same for a form that needs a caption. Only re-shares may lack one. */
function readCaptionedFields(call: Call) {
  const fields = readSharedFields(call);
  return fields.sond_caption.trim() === '' ? refuse({ message: 'A caption is needed' }, 422) : fields;
}

function deviceOf(body: Fields): StoredOpinion['sond_device_os'] {
  return body.text('sond_device_os') === 'iOS' ? 'iOS' : 'Android';
}

/** How long the opinion is open, in ms. Only gold users can choose it. */
function openTimeOf({ viewer, body }: Call): number {
  const tag = (viewer.user_gold && body.text('sond_validity')) || 'THREE_DAYS';
  const duration =
    DURATIONS.find((duration) => duration.duree_tag === tag) ?? refuse({ message: 'No such validity' }, 422);
  return duration.ms;
}

/**
 * The publishing time of a scheduled opinion, else null. The phone sends local time, and this machine uses the same
 * zone.
 */
function readSchedule({ clock }: State, body: Fields): string | null {
  if (body.text('sond_activity') !== 'PLANNED_OPINION') return null;
  const time = Date.parse(`${body.text('sond_publishing_date')}T${body.text('sond_publishing_time')}`);
  if (Number.isNaN(time)) refuse({ message: 'No time of publication' }, 422);
  return new Date(Math.max(time, clock.ms())).toISOString();
}

function addMs(date: string, ms: number): string {
  return new Date(Date.parse(date) + ms).toISOString();
}

function readMainMedia(state: State, body: Fields): Promise<StoredMedia | null> {
  return storeMedia(state, body, 'sond_picture', 'sond_');
}

async function readAudio(state: State, body: Fields): Promise<StoredMedia | null> {
  const audio = body.file('sond_audio');
  return audio && state.media.store(audio, { kind: 'audio', filename: body.text('sond_filename') });
}

/** The attachments. `place` is the number in the names of their fields. */
async function readFiles(state: State, body: Fields): Promise<{ place: number; media: StoredMedia }[]> {
  const files = [];
  for (const { place, fields } of body.numbered('attachment')) {
    const media = await storeMedia(state, fields, 'attachment', 'attachment_');
    if (media) files.push({ place, media: { ...media, filename: fields.text('attachment_name') ?? media.filename } });
  }
  return files;
}
