import { useNavigation } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { AccessibilityInfo } from 'react-native';
import { translatedForm } from './markup';
import { convertirCaracteresSpeciaux, translateText } from './translateText';

/** What a reader has done with a text. */
type Reading = {
  /** "Read more" or "read less" was pressed an odd number of times. */
  isFlipped: boolean;
  language: string;
  translation: string;
  status: 'idle' | 'translating' | 'failed';
};

const untouched: Reading = { isFlipped: false, language: '', translation: '', status: 'idle' };

/** By screen and text. A list drops the rows that are far away: they must come back as high as they were. */
const left = new WeakMap<object, Map<string, Reading>>();

/** For one text: the caller starts afresh with another. It lasts as long as the screen. */
export function useReading(text: string) {
  const screen = useNavigation();
  const [reading, setReading] = useState(() => left.get(screen)?.get(text) ?? untouched);
  const change = (changes: Partial<Reading>) => setReading((before) => ({ ...before, ...changes }));

  useEffect(() => {
    // A translation on its way is dropped with its row.
    if (reading === untouched || reading.status === 'translating') return;
    left.set(screen, (left.get(screen) ?? new Map<string, Reading>()).set(text, reading));
  }, [screen, text, reading]);

  async function translate(language: string) {
    if (reading.status === 'translating') return;
    change({ language, status: 'translating' });
    const translation = translatedForm(await translateText(convertirCaracteresSpeciaux(text), language));
    change({ translation, status: translation ? 'idle' : 'failed' });
    if (translation && screen.isFocused()) AccessibilityInfo.announceForAccessibility(translation);
  }

  return { ...reading, translate, flip: () => change({ isFlipped: !reading.isFlipped }) };
}
