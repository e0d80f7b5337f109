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
keyValueStore.set(LANGUAGE_KEY, currentLanguage());

const addresses: Record<string, string> = {
  WEB_URL,
  WEB_HOST: new URL(WEB_URL).host,
  STORE_ANDROID,
  STORE_IOS,
  STORE_HUAWEI,
};

type Texts = { [name: string]: Texts | string };

/** The tables of a language are loaded with its first text: hardly anybody needs both. */
const translateFrom =
  (tables: () => Texts): Translate =>
  (key) => {
    const found = key.split(/[:.]/).reduce<Texts | string | undefined>((texts, name) => Object(texts)[name], tables());
    // A text missing from one table is never taken from the other: its key shows.
    if (typeof found !== 'string') return key.replace(/^\w+:/, '');
    return found.replace(/{{(\w+)}}/g, (_, name: string) => addresses[name] ?? '');
  };

const translateIn: Record<Language, Translate> = { fr: translateFrom(() => fr), en: translateFrom(() => en) };
const pairIn = { fr: (french: string, _english: string) => french, en: (_french: string, english: string) => english };

export function currentLanguage(): Language {
  return language.getState();
}

/** Redraws every text on screen and holds after a restart. */
export function changeLanguage(chosen: Language) {
  language.setState(chosen);
  keyValueStore.set(LANGUAGE_KEY, chosen);
}

export const onLanguageChange = (listener: () => void) => language.subscribe(listener);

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
