import { call } from '@/core/api/call';
import type { Answer } from '@/core/records/page';
import type { OpinionRecord } from '@/core/records/opinions';

/** One opinion as it is now. */
export async function fetchOpinionDetail(sond_id: number): Promise<OpinionRecord> {
  return (await call<Answer<{ data: OpinionRecord }>>(`api/opinions/${sond_id}`)).data;
}
