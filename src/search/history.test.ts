import { clearStorage, storage } from '@/core/storage/storage';
import { addToHistory, offeredTexts, removeFromHistory } from './history';

const offered = (chosen?: string) => offeredTexts(storage.search.get(), chosen);

beforeEach(clearStorage);

it('stores each text once, and a text of three characters only in an empty history', () => {
  ['awa', 'ben', 'agora', 'Agora', 'agora'].forEach(addToHistory);
  expect(offered()).toEqual(['Agora', 'agora', 'awa']);
  removeFromHistory('agora');
  expect(storage.search.get()).toEqual([{ title: 'awa' }, { title: 'Agora' }]);
});

it('offers the latest nine texts, and after a choice only those that contain it', () => {
  for (let number = 1; number <= 12; number++) addToHistory(`Text ${number}`);
  expect(offered()).toEqual([12, 11, 10, 9, 8, 7, 6, 5, 4].map((number) => `Text ${number}`));
  expect(offered('text 1')).toEqual(['Text 12', 'Text 11', 'Text 10']);
});
