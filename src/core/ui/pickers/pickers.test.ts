import type { Country } from '../../records/app';
import type { OpinionDuration } from '../../records/opinions';
import { countriesText, offeredCountries, toggleCountry } from './countries';
import { offeredDurations } from './durations';

const country = (ip_country_id: number) => ({ ip_country_id, ip_country_name: `Pays ${ip_country_id}` }) as Country;

it.each([
  [[2, 2], [], 'All countries ', 'Tous les pays'],
  [[2, 1, 2], [1], 'Active voting in 1 country', 'Vote actif dans 1 pays'],
  [[2, 1, 2, 2], [1, 2], 'Active voting in 2 countries', 'Vote actif dans 2 pays'],
])('taps on %j select %j, though a reload has created new objects', (taps, ids, english, french) => {
  const chosen = taps.map(country).reduce(toggleCountry, []);
  expect(chosen).toEqual(ids.map(country));
  expect([countriesText(chosen, 'vote', 'en'), countriesText(chosen, 'vote', 'fr')]).toEqual([english, french]);
});

it('omits countries without an id or a name', () => {
  const stored = [{ ip_country_id: 4, ip_country_name: null }, country(1), { ip_country_name: 'Mali' }];
  expect(offeredCountries(stored as Country[])).toEqual([country(1)]);
});

it('always offers a week, as the last choice and with our own text', () => {
  const stored: OpinionDuration[] = [
    { duree_tag: 'ONE_WEEK', duree_en: '1 Week', duree_fr: '1 Semaine' },
    { duree_tag: 'ONE_MONTH', duree_en: '1 Month', duree_fr: '1 Mois' },
  ];
  expect(offeredDurations(stored).map(({ duree_fr }) => duree_fr)).toEqual(['1 Mois', '7 Jours']);
  expect(offeredDurations(undefined).map(({ duree_tag }) => duree_tag)).toEqual(['ONE_WEEK']);
});
