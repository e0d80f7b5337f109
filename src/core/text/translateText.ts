import { settings } from '@/platform/settings';
import { callOutside } from '../api/callOutside';
import { storage } from '../storage/storage';
import { decodeEntities } from './decodeEntities';

type Answer = { data: { translations: [{ translatedText: string }] } };

/** Replaces the most common accented letters. Texts are sent to the translation service in this form. */
export const convertirCaracteresSpeciaux = (text: string) => text.replace(/[éèê]/g, 'e').replace(/[âà]/g, 'a');

/** Translates a text with an external service. Returns "" if that fails. */
export async function translateText(q: string, target: string): Promise<string> {
  const key = storage.serviceKey.get();
  if (!q || !target || !key) return '';
  try {
    const answer = await callOutside(
      `${settings.outside.translate}/language/translate/v2?key=${encodeURIComponent(key)}`,
      {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify({ q, target }),
      },
    );
    return decodeEntities((JSON.parse(answer) as Answer).data.translations[0].translatedText);
  } catch {
    return '';
  }
}
