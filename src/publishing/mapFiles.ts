import type { MediaFile } from '@/platform/mediaFile';

const isFile = (value: object): value is MediaFile => 'uri' in value && 'mimeType' in value;

/**
 * Returns a copy with every file in it replaced, however deeply nested. If `replace` returns nothing, the file stays.
 */
export async function mapFiles<Value>(
  value: Value,
  replace: (file: MediaFile) => Promise<MediaFile | void>,
): Promise<Value> {
  if (typeof value !== 'object' || value === null) return value;
  if (isFile(value)) return ((await replace(value)) ?? value) as Value;
  const entries = Object.entries(value).map(async ([name, field]) => [name, await mapFiles(field, replace)] as const);
  const mapped = await Promise.all(entries);
  return (Array.isArray(value) ? mapped.map(([, field]) => field) : Object.fromEntries(mapped)) as Value;
}
