import { callOutside } from '@/core/api/callOutside';
import { device } from '@/platform/device';
import { settings } from '@/platform/settings';

type CloudValue = {
  nullValue?: null;
  booleanValue?: boolean;
  integerValue?: string;
  doubleValue?: number;
  timestampValue?: string;
  stringValue?: string;
  referenceValue?: string;
  bytesValue?: string;
  geoPointValue?: unknown;
  arrayValue?: { values?: CloudValue[] };
  mapValue?: { fields?: CloudFields };
};
type CloudFields = Record<string, CloudValue>;
type CloudPage = { documents?: { fields?: CloudFields }[]; nextPageToken?: string };

/**
 * Loads all documents of a collection, such as the remote settings. Browsers, and builds without a cloud database, load
 * the settings of the local back end instead.
 */
export async function readDocuments(collection: string): Promise<Record<string, unknown>[]> {
  const { projectId, apiKey } = settings.firebaseConfig;
  if (device.os === 'web' || !projectId) return readJson<Record<string, unknown>[]>(settings.outside.settings);

  const path = [projectId, 'databases', '(default)', 'documents', collection].map(encodeURIComponent).join('/');
  const documents: Record<string, unknown>[] = [];
  let pageToken: string | undefined;
  do {
    const query = new URLSearchParams({ pageSize: '300', key: apiKey, ...(pageToken && { pageToken }) });
    const page = await readJson<CloudPage>(`https://firestore.googleapis.com/v1/projects/${path}?${query}`);
    documents.push(...(page.documents ?? []).map(({ fields }) => plainFields(fields)));
    pageToken = page.nextPageToken;
  } while (pageToken);
  return documents;
}

const readJson = async <Answer>(address: string): Promise<Answer> =>
  JSON.parse(await callOutside(address, { anonymous: true }));

const plainFields = (fields: CloudFields = {}): Record<string, unknown> =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, plainValue(value)]));

/** Removes the type that the service adds to each value: `{ stringValue: 'a' }` becomes 'a'. */
function plainValue(value: CloudValue): unknown {
  if (value.integerValue !== undefined) return Number(value.integerValue);
  if (value.arrayValue) return (value.arrayValue.values ?? []).map(plainValue);
  if (value.mapValue) return plainFields(value.mapValue.fields);
  return Object.values(value)[0] ?? null;
}
