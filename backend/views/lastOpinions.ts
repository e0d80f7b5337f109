import type { LastOpinionsPoll } from '@/core/records/opinions';
import { refuse } from '../core/answers';
import { newestFirst } from '../core/order';
import type { View } from '../core/routes';
import type { StoredOpinion } from '../rows/opinions';
import { opinionRecord } from './opinions';
import { userOf } from './people';

const MAX_RECORDS = 20;

/** The opinions published after `time`, which is in UTC: `2026-05-01 12:30:00`. */
export function lastOpinions(view: View, rows: StoredOpinion[], time: string): LastOpinionsPoll {
  const since = time.replace(' ', 'T');
  if (!/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d$/.test(since)) refuse({ message: 'Not a valid time' }, 422);
  const newer = newestFirst(
    rows.filter((opinion) => opinion.sond_created_at.slice(0, since.length) > since),
    (opinion) => opinion.sond_created_at,
  );
  const pictures = newer.map((opinion) => userOf(view.state, opinion.sond_user).profile.prof_picture);
  return {
    last_opinions: newer.length,
    users: [...new Set(pictures.filter((picture) => picture !== null))],
    opinions: newer.slice(0, MAX_RECORDS).map((opinion) => opinionRecord(view, opinion)),
  };
}
