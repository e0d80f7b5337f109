import { retry } from '@/core/api/retry';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { readDocuments } from './cloudDatabase';
import { retryUntilAnswered } from './startup/retryUntilAnswered';

const textOf = (value: unknown) => (typeof value === 'string' ? value : '');

async function storeRemoteSettings() {
  for (const document of await readDocuments('settings')) {
    const base = textOf(document.fallback_base_api);
    storage.fallbackBaseApi.set(/^https?:\/\//.test(base) ? base : '');
    storage.serviceKey.set(textOf(document.bzypva_loqdgcpky_vbu_vsc));
  }
}

/** After a sign-out what is built in holds until they are read anew. */
export function renewAppSetting() {
  storage.fallbackBaseApi.set(null);
  storage.serviceKey.set(null);
  void fetchAppSetting();
}

/** The base address and the key of the outside services. A failed read leaves a stored base in use. */
export async function fetchAppSetting() {
  const read = () => (storage.fallbackBaseApi.get() ? storeRemoteSettings() : retry(storeRemoteSettings));
  await retryUntilAnswered(read, session.signal()).catch(() => {});
}
