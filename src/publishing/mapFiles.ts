import type { MediaFile } from '@/platform/mediaFile';

const isFile = (value: object): value is MediaFile => 'uri' in value && 'mimeType' in value;

/** The same, with each of its files changed, wherever it stands. A change that gives nothing leaves its file. */
export async function mapFiles<What>(
  what: What,
  change: (file: MediaFile) => Promise<MediaFile | void>,
): Promise<What> {
  if (typeof what !== 'object' || what === null) return what;
  if (isFile(what)) return ((await change(what)) ?? what) as What;
  const fields = Object.entries(what).map(async ([name, value]) => [name, await mapFiles(value, change)] as const);
  const changed = await Promise.all(fields);
  return (Array.isArray(what) ? changed.map(([, value]) => value) : Object.fromEntries(changed)) as What;
}
