import { createContext, use } from 'react';
import { createStore } from 'zustand/vanilla';
import { keyValueStore } from '@/platform/keyValueStore';
import { settings } from '@/platform/settings';
import { en } from './en';
import { fr } from './fr';
import type { Language, TextKey } from './texts';

type Translate = (key: TextKey) => string;

const LANGUAGE_KEY = 'user_lang_session';
const { WEB_URL, STORE_ANDROID, STORE_IOS, STORE_HUAWEI } = settings;

const asLanguage = (code: string | undefined): Language => (code === 'en' ? 'en' : 'fr');

const language = createStore(() => asLanguage(keyValueStore.text(LANGUAGE_KEY)));
keyValueStore.set(LANGUAGE_KEY, currentLanguage()); // replaces a missing or unknown value

const addresses: Record<string, string> = {
  WEB_URL,
  WEB_HOST: new URL(WEB_URL).host,
  STORE_ANDROID,
  STORE_IOS,
  STORE_HUAWEI,
};

type Texts = { [name: string]: Texts | string };

/**
 * `tables` is a function so that a language is loaded only when its first text is needed: an import loads its module at
 * the first use (`metro.config.js`).
 */
const translateFrom =
  (tables: () => Texts): Translate =>
  (key) => {
    let found: Texts | string | undefined = tables();
    for (const name of key.split(/[:.]/)) found = typeof found === 'object' ? found[name] : undefined;
    // If a text is missing, its key is shown, never the text of the other language.
    if (typeof found !== 'string') return key.replace(/^\w+:/, '');
    return found.replace(/{{(\w+)}}/g, (_, name: string) => addresses[name] ?? '');
  };

const translateIn: Record<Language, Translate> = { fr: translateFrom(() => fr), en: translateFrom(() => en) };
const chooseIn = {
  fr: (french: string, _english: string) => french,
  en: (_french: string, english: string) => english,
};

export function currentLanguage(): Language {
  return language.getState();
}

/** Re-renders every text and stores the language for the next start. */
export function changeLanguage(chosen: Language) {
  language.setState(chosen);
  keyValueStore.set(LANGUAGE_KEY, chosen);
}

export const onLanguageChange = (listener: () => void) => language.subscribe(listener);

/** A context, so that the whole app needs only one subscription: a feed contains hundreds of texts. */
export const LanguageContext = createContext<Language | undefined>(undefined);

export const useLanguage = () => use(LanguageContext) ?? currentLanguage();

/** Returns a function for the texts of the tables: `text('login:loginButton')`. */
export const useText = () => translateIn[useLanguage()];

/** Returns a function for texts without a key: `inLanguage('Favoris', 'Favorites')`. */
export const useInLanguage = () => chooseIn[useLanguage()];

/** For code outside of components. These texts don't change when the user chooses another language. */
export const text: Translate = (key) => translateIn[currentLanguage()](key);
export const inLanguage = (french: string, english: string) => chooseIn[currentLanguage()](french, english);
