import { getCountries } from './useCountryChoices';

// `Sort_Order` is the country's id, not its position.
const countries = [
  { Sort_Order: 1, Commo_Name: 'Zambia', French_Name: 'Zambie', ITU_T_Telephone_Code: '+260' },
  { Sort_Order: 2, Commo_Name: 'Egypt', French_Name: 'Égypte', ITU_T_Telephone_Code: '+20' },
  { Sort_Order: 3, Commo_Name: 'Western Sahara', French_Name: 'Sahara occidental' },
];

it.each([
  { language: 'fr', labels: ['(+20) Égypte', 'Sahara occidental', '(+260) Zambie'] },
  { language: 'en', labels: ['(+20) Egypt', 'Western Sahara', '(+260) Zambia'] },
] as const)('sorts the countries by their names in "$language", not by their prefixes', ({ language, labels }) => {
  expect(getCountries(countries, language).map(({ label }) => label)).toEqual(labels);
});
