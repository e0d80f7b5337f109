import { queryOptions } from '@tanstack/react-query';
import { opinionKeys } from '@/core/cache/keys';
import { fetchOpinionDetail } from './fetchOpinionDetail';

/** One opinion, as its own screen holds it. */
export const opinionQuery = (sond_id: number) =>
  queryOptions({ queryKey: opinionKeys.detail(sond_id), queryFn: () => fetchOpinionDetail(sond_id) });
