import { createContext, use } from 'react';
import { createInstance } from 'i18next';
import { keyValueStore } from '@/platform/keyValueStore';
import { settings } from '@/platform/settings';
import { en } from './en';
import { fr } from './fr';
import type { Language, TextKey } from './texts';

type Translate = (key: TextKey) => string;

const LANGUAGE_KEY = 'user_lang_session';
const { WEB_URL, STORE_ANDROID, STORE_IOS, STORE_HUAWEI } = settings;

const asLanguage = (code: string | undefined): Language => (code === 'en' ? 'en' : 'fr');

const i18next = createInstance();
void i18next.init({
  lng: asLanguage(keyValueStore.text(LANGUAGE_KEY)),
  fallbackLng: false, // a text missing from one table is never taken from the other
  initAsync: false,
  resources: { en, fr },
  ns: Object.keys(fr),
  defaultNS: 'opinion',
  interpolation: {
    escapeValue: false,
    defaultVariables: { WEB_URL, WEB_HOST: new URL(WEB_URL).host, STORE_ANDROID, STORE_IOS, STORE_HUAWEI },
  },
});
keyValueStore.set(LANGUAGE_KEY, currentLanguage());

const translateIn: Record<Language, Translate> = { fr: i18next.getFixedT('fr'), en: i18next.getFixedT('en') };
const pairIn = { fr: (french: string, _english: string) => french, en: (_french: string, english: string) => english };

export function currentLanguage(): Language {
  return asLanguage(i18next.language);
}

/** Redraws every text on screen and holds after a restart. */
export function changeLanguage(language: Language) {
  void i18next.changeLanguage(language);
  keyValueStore.set(LANGUAGE_KEY, language);
}

export function onLanguageChange(listener: () => void) {
  i18next.on('languageChanged', listener);
  return () => i18next.off('languageChanged', listener);
}

/** One subscription serves the whole app: a feed holds hundreds of texts. */
export const LanguageContext = createContext<Language | undefined>(undefined);

export const useLanguage = () => use(LanguageContext) ?? currentLanguage();

/** The texts of the tables: `text('login:loginButton')`. */
export const useText = () => translateIn[useLanguage()];

/** For a pair that has no key: `inLanguage('Favoris', 'Favorites')`. */
export const useInLanguage = () => pairIn[useLanguage()];

/** Outside of components, where nothing redraws. */
export const text: Translate = (key) => translateIn[currentLanguage()](key);
export const inLanguage = (french: string, english: string) => pairIn[currentLanguage()](french, english);
