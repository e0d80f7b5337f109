import { call } from '@/core/api/call';
import { checked, isId } from '@/core/api/checks';
import type { Answer } from '@/core/records/page';
import type { OpinionRecord } from '@/core/records/opinions';

/** One opinion as it is now. */
export async function fetchOpinionDetail(sond_id: number): Promise<OpinionRecord> {
  const { data } = await call<Answer<{ data: OpinionRecord }>>(`api/opinions/${sond_id}`);
  return checked(data, (opinion) => isId(opinion.sond_id));
}
