import { isSite } from './profileForm';

/** What is meant, sign for sign. Half a line of letters and one wrong sign keep it busy for hours. */
const spelledOut =
  /((https?):\/\/)?(www.)?[a-z0-9]+(\.[a-z]{2,}){1,3}(#?\/?[a-zA-Z0-9#]+)*\/?(\?[a-zA-Z0-9-_]+=[a-zA-Z0-9-%]+&?)?$/;

it.each([
  ['vokari.ci', true],
  ['https://www.mon-site.example.org/a/B#c/?page=2&', true],
  ['my shop: shop.example', true],
  ['vokari', false],
  ['vokari.c', false],
  ['Vokari.CI', false],
  ['vokari.ci//a', false],
  ['vokari.ci?a=1&b=2', false],
  ['vokari.ci/a b', false],
])('"%s" is a site: %s', (typed, isOne) => {
  expect([isSite(typed), spelledOut.test(typed)]).toEqual([isOne, isOne]);
});

it('judges any text as spelled out', () => {
  const signs = ['a', 'b', 'Z', '7', '.', '.', '/', '#', '?', '=', '&', '-', '_', '%', ' ', ':', '\n', 'a.bc', '?a='];
  let seed = 7;
  const random = (below: number) => (seed = (seed * 48_271) % 2_147_483_647) % below;
  const sites = { found: 0, different: [] as string[] };
  for (let tries = 0; tries < 100_000; tries++) {
    const typed = Array.from({ length: random(12) }, () => signs[random(signs.length)]).join('');
    if (isSite(typed)) sites.found++;
    if (isSite(typed) !== spelledOut.test(typed)) sites.different.push(typed);
  }
  expect(sites.found).toBeGreaterThan(1000);
  expect(sites.different).toEqual([]);
});

it('judges a long text at once', () => {
  const start = performance.now();
  for (const part of ['a', 'a.bc', 'a/', '#', 'a.bc?a=']) isSite(`a.bc${part.repeat(20_000)}!`);
  expect(performance.now() - start).toBeLessThan(500);
});
