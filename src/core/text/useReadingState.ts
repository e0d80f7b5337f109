import { useNavigation } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { announce } from '../ui/announce';
import { withoutTranslatedMarkup } from './markup';
import { convertirCaracteresSpeciaux, translateText } from './translateText';

/** How the user has changed the display of a text. */
type Reading = {
  /** True if the user has expanded a text that starts collapsed, or collapsed a text that starts expanded. */
  isToggled: boolean;
  language: string;
  translation: string;
  status: 'idle' | 'translating' | 'failed';
};

const initial: Reading = { isToggled: false, language: '', translation: '', status: 'idle' };

/**
 * The saved states, by screen and text. A list unmounts rows that are far away. When they re-mount, they must have the
 * same height as before.
 */
const saved = new WeakMap<object, Map<string, Reading>>();

/**
 * The state of "read more" and of the translation of a text. It is kept while the screen exists. Use the text as the
 * component's `key`.
 */
export function useReadingState(text: string) {
  const screen = useNavigation();
  const [reading, setReading] = useState(() => saved.get(screen)?.get(text) ?? initial);
  const change = (changes: Partial<Reading>) => setReading((before) => ({ ...before, ...changes }));

  useEffect(() => {
    // If the row unmounts during a translation, the result is dropped.
    if (reading === initial || reading.status === 'translating') return;
    saved.set(screen, (saved.get(screen) ?? new Map<string, Reading>()).set(text, reading));
  }, [screen, text, reading]);

  async function translate(language: string) {
    if (reading.status === 'translating') return;
    change({ language, status: 'translating' });
    const translation = withoutTranslatedMarkup(await translateText(convertirCaracteresSpeciaux(text), language));
    change({ translation, status: translation ? 'idle' : 'failed' });
    if (translation && screen.isFocused()) announce(translation);
  }

  return { ...reading, translate, toggle: () => change({ isToggled: !reading.isToggled }) };
}
