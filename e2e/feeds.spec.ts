import { apiAs } from './apiAs';
import { expect, holdRequests, signIn, test } from './fixtures';

test('Home opens from the stored snapshot while the server fails, and the "new opinions" button loads the new ones', async ({
  page,
  backend,
}) => {
  const cards = page.getByTestId('opinions-Home').getByTestId(/^opinion-\d+$/);
  const pill = page.getByRole('button', { name: /^\+\d+ opinion/ }).filter({ visible: true });
  await signIn(page, 'awa');
  await page.waitForFunction(() => localStorage.getItem('mmkv.default\\home_opinions_cache'));

  await backend('dev/rule', { method: 'GET', path: 'api/opinions/v2/welcome', status: 500, times: 100 });
  await page.evaluate(() =>
    localStorage.setItem('mmkv.default\\last_opinions_sond_created_at_home', '2020-01-01 00:00:00'),
  );
  await page.reload();
  await page.getByRole('tab', { name: 'Potes' }).click();
  await expect(cards.nth(2)).toBeAttached();

  await pill.click();
  await expect(pill).toHaveCount(0);
  await expect(cards.first()).toBeInViewport();
});

test('a feed goes on below its first rows also if the computer is too slow for the browser to be idle', async ({
  page,
}) => {
  await page.addInitScript(() => Object.assign(window, { requestIdleCallback: () => 0 }));
  await signIn(page, 'awa');
  await page.getByRole('tab', { name: 'Potes' }).click();
  const list = page.getByTestId('opinions-Home');
  const nextPage = page.waitForRequest(/welcome\?page=2/);
  await list
    .getByTestId(/^opinion-\d+$/)
    .first()
    .hover();
  for (let scrolls = 0; scrolls < 12; scrolls++) {
    await page.mouse.wheel(0, 300);
    await page.waitForTimeout(250);
  }
  await nextPage;
});

test('the opinion being read keeps its position when sponsored, new or suggested content arrives', async ({
  page,
  backend,
}) => {
  const list = page.getByTestId('opinions-Home');
  const first = list.getByTestId(/^opinion-\d+$/).first();
  const pill = page.getByRole('button', { name: /^\+\d+ opinion/ }).filter({ visible: true });
  const top = async (locator: typeof first) => Math.round((await locator.boundingBox())!.y);
  const scrollTo = (offset: number) => list.evaluate((view, to) => void (view.scrollTop = to), offset);
  const none = { status: 200, body: { success: true, data: null } };
  await backend('dev/rule', { method: 'GET', path: 'api/sponsoring/one', times: 1, ...none });
  await signIn(page, 'awa');
  await page.waitForFunction(() => localStorage.getItem('mmkv.default\\home_opinions_cache'));
  await page.evaluate(() => {
    localStorage.setItem('mmkv.default\\last_opinions_sond_created_at_home', '2020-01-01 00:00:00');
    localStorage.setItem('mmkv.default\\suggestions_height', '0'); // there were no suggestions at the last start
  });

  const release = await holdRequests(page, /sponsoring\/one|lastwelcome|buddies-you-may-want/);
  const sponsored = page.waitForResponse(/sponsoring\/one/);
  await page.reload();
  await page.getByRole('tab', { name: 'Potes' }).click();
  await first.waitFor();
  await scrollTo(200);
  const position = await top(first);
  release();
  await sponsored;
  await expect(pill).toBeVisible();
  expect(await top(first)).toBe(position);

  await scrollTo(0);
  const pillHeight = 44; // at the top the button pushes the list down
  await expect.poll(() => top(first)).toBe(position + 200 + pillHeight);
});

test('the last stored opinion keeps its position when a reload finds only a new sponsored opinion', async ({
  page,
  app,
  backend,
}) => {
  const awa = await apiAs('awa', app.api);
  const { opinions } = (await awa('GET', 'api/opinions/v2/welcome?page=1')) as { opinions: { data: object[] } };
  const body = { success: true, opinions: { ...opinions, data: opinions.data.slice(0, 3) } };
  await backend('dev/rule', { method: 'GET', path: 'api/opinions/v2/welcome', status: 200, body, times: 100 });
  const none = { status: 200, body: { success: true, data: null } };
  await backend('dev/rule', { method: 'GET', path: 'api/sponsoring/one', times: 1, ...none });
  await holdRequests(page, /welcome\?page=2/);
  await signIn(page, 'awa');
  await page.waitForFunction(() => localStorage.getItem('mmkv.default\\home_opinions_cache'));

  const release = await holdRequests(page, /welcome\?page=1/);
  await page.reload();
  await page.getByRole('tab', { name: 'Potes' }).click();
  const list = page.getByTestId('opinions-Home');
  const cards = list.getByTestId(/^opinion-\d+$/);
  await expect(cards).toHaveCount(3);
  const request = page.waitForRequest(/welcome\?page=1/);
  await list.evaluate((view) => {
    view.style.overflowAnchor = 'none'; // a phone doesn't keep the position by itself, unlike a browser
    view.scrollTop = view.scrollHeight;
  });
  await request;
  const position = await cards.last().boundingBox();
  release();
  await expect(cards).toHaveCount(4);
  expect(await cards.last().boundingBox()).toEqual(position);
});

test('the opinion being read keeps its position when a publication ends', async ({ page }) => {
  await signIn(page, 'awa');
  await page.getByRole('tab', { name: 'Opinion' }).click();
  await page.getByPlaceholder('Entrez votre opinion ici').fill('Une longue lecture');
  const release = await holdRequests(page, '**/api/opinions/v2/store');
  await page.getByRole('button', { name: 'Publier', exact: true }).click();
  await page.getByRole('tab', { name: 'Publique' }).click();
  const strip = page.getByRole('progressbar', { name: 'Publication...' }).filter({ visible: true });
  await expect(strip).toBeVisible();

  const list = page.getByTestId('opinions-ForYou');
  const first = list.getByTestId(/^opinion-\d+$/).first();
  await first.waitFor();
  await list.evaluate((view) => void (view.scrollTop = 200));
  const position = await first.boundingBox();
  release();
  await expect(strip).toBeHidden();
  expect(await first.boundingBox()).toEqual(position);
});

test('an empty Home leads to the Public tab', async ({ page, backend }) => {
  const body = { success: true, opinions: { data: [] }, data: null };
  for (const path of ['api/opinions/v2/welcome', 'api/sponsoring/one'])
    await backend('dev/rule', { method: 'GET', path, status: 200, body, times: 100 });
  await signIn(page, 'awa');
  await page.getByRole('tab', { name: 'Potes' }).click();
  await page.getByRole('button', { name: 'Aller à public' }).click();
  await expect(page.getByRole('tab', { name: 'Pour toi' })).toBeVisible();
});
