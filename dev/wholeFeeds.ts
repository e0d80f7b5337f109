import { loadPage } from '@/core/api/pages';
import type { OpinionRecord } from '@/core/records/opinions';

async function wholeFeed(path: string, page = 1): Promise<OpinionRecord[]> {
  const { data, nextPage } = await loadPage<OpinionRecord>(path, 'opinions', page);
  return nextPage ? [...data, ...(await wholeFeed(path, nextPage))] : data;
}

/** All opinions of Public and Home. Those in both feeds appear twice. */
export const wholeFeeds = async () =>
  (await Promise.all(['api/opinions/v2/public', 'api/opinions/v2/welcome'].map((path) => wholeFeed(path)))).flat();
