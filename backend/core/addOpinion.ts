import type { StoredOpinion } from '../rows/opinions';
import type { State } from '../state';
import { DAY } from './Clock';

type NewOpinion = Pick<StoredOpinion, 'sond_user'> & Partial<StoredOpinion>;

/** Adds an opinion. By default it is public and open for 3 days. A future `sond_created_at` schedules it. */
export function addOpinion(state: State, fields: NewOpinion): StoredOpinion {
  const published = fields.sond_created_at ?? state.clock.now();
  return state.opinions.insert({
    sond_created_at: published,
    sond_publishing: published,
    sond_edited_at: null,
    sond_finished_at: new Date(Date.parse(published) + 3 * DAY).toISOString(),
    sond_device_os: 'Android',
    sond_place_name: null,
    sond_caption: '',
    sond_background: '#FFFFFF',
    sond_activity: null,
    sond_media_download: 1,
    sond_diffusion: 0,
    sond_group: 0,
    sond_pinned: 0,
    sond_views: 0,
    media: null,
    audio: null,
    countries: [],
    shared_opinion: null,
    boosted: false,
    ...fields,
  });
}
