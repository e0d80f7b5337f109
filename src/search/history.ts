import { storage } from '@/core/storage/storage';

const MAX_SHOWN = 9;

/** Adds a text to the search history. A text of three characters is added only if there is no history yet. */
export function addToHistory(title: string) {
  storage.search.update((history) => {
    if (!history) return [{ title }];
    return title.length > 3 && !history.some((entry) => entry.title === title) ? [...history, { title }] : history;
  });
}

export const removeFromHistory = (title: string) =>
  storage.search.update((history) => history?.filter((entry) => entry.title !== title));

/** The latest searches, newest first. Once the user has chosen one, only those that contain it. */
export const offeredTexts = (history: { title: string }[] = [], chosen = '') =>
  history
    .map(({ title }) => title)
    .filter((title) => typeof title === 'string')
    .slice(-MAX_SHOWN)
    .reverse()
    .filter((title) => title.toLowerCase().includes(chosen.toLowerCase()));
