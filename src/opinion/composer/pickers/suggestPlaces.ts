import { callOutside } from '@/core/api/callOutside';
import { validRows } from '@/core/api/checks';
import { storage } from '@/core/storage/storage';
import { currentLanguage } from '@/i18n/i18n';
import { settings } from '@/platform/settings';

type Answer = { predictions: { description: string }[] };

/** Place suggestions from the Places service. Empty if the request fails. */
export async function suggestPlaces(input: string, signal: AbortSignal): Promise<string[]> {
  const key = storage.serviceKey.get();
  if (!key) return [];
  const query = `input=${encodeURIComponent(input)}&key=${encodeURIComponent(key)}&language=${currentLanguage()}`;
  try {
    const answer = await callOutside(`${settings.outside.places}/maps/api/place/autocomplete/json?${query}`, {
      signal,
    });
    const places = validRows((JSON.parse(answer) as Answer).predictions, (row) => typeof row.description === 'string');
    return [...new Set(places.map(({ description }) => description))];
  } catch {
    return [];
  }
}
