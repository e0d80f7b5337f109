import { storage } from '@/core/storage/storage';

const OFFERED = 9;

/** A text of three characters is kept only as the very first. */
export function remember(title: string) {
  storage.search.update((history) => {
    if (!history) return [{ title }];
    return title.length > 3 && !history.some((entry) => entry.title === title) ? [...history, { title }] : history;
  });
}

export const forgetSearch = (title: string) =>
  storage.search.update((history) => history?.filter((entry) => entry.title !== title));

/** The latest texts, the latest first; once one was chosen, those of them that contain it. */
export const offeredTexts = (history: { title: string }[] = [], chosen = '') =>
  history
    .map(({ title }) => title)
    .filter((title) => typeof title === 'string')
    .slice(-OFFERED)
    .reverse()
    .filter((title) => title.toLowerCase().includes(chosen.toLowerCase()));
