import type { Page } from '@playwright/test';
import { expect, signIn, test } from './fixtures';
import { apiAs } from './apiAs';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last();
const tab = (page: Page, name: string | RegExp) => page.getByRole('tab', { name, exact: true });
const box = (page: Page) => page.getByRole('textbox', { name: 'Rechercher' });
const person = (page: Page, username: string) => page.getByRole('link', { name: new RegExp(`, @${username}$`) });

async function search(page: Page, text: string) {
  await box(page).fill(text);
  await button(page, 'Lancer la recherche').click();
}

/** The calls whose path holds this, as they leave. */
function sent(page: Page, path: string) {
  const bodies: string[] = [];
  page.on('request', (request) => {
    if (request.method() !== 'OPTIONS' && request.url().includes(path)) bodies.push(request.postData() ?? '');
  });
  return bodies;
}

test.beforeEach(async ({ page }) => {
  await signIn(page, 'awa');
  await button(page, 'Rechercher').click();
});

test('what is shown belongs to the text in the box, however late an older answer comes', async ({ page, backend }) => {
  const counts = sent(page, 'search_counts');
  await expect(box(page)).toBeFocused(); // it opened without a text
  await box(page).fill('Mensah Dan');
  await box(page).press('Enter');
  await backend('dev/rule', { method: 'POST', path: 'api/search/search_users', delay: 1500 });
  await backend('dev/rule', { method: 'POST', path: 'api/search/search_counts', delay: 1500 });
  await search(page, '50% / quoi ? #là');
  await search(page, 'Dan Mensah');
  await expect(person(page, 'dan')).toBeVisible();
  await page.waitForTimeout(1600);
  await expect(person(page, 'dan')).toBeVisible();
  await expect(tab(page, 'Personnes, 1')).toBeVisible();
  expect(counts.map((body) => JSON.parse(body).search)).toEqual(['50% / quoi ? #là', 'Dan Mensah']);

  await button(page, 'Retour').click();
  await button(page, 'Rechercher').click();
  await expect(tab(page, 'Personnes')).toBeVisible();
  await box(page).click();
  await button(page, 'Dan Mensah').click();
  await expect(person(page, 'dan')).toBeVisible();
  await box(page).press('s');
  await expect(person(page, 'dan')).toBeHidden();
});

test('counts and categories that fail do not read as none, and can be loaded again', async ({ page, backend }) => {
  await backend('dev/rule', { method: 'POST', path: 'api/search/search_counts', status: 500 });
  await search(page, 'Dan Mensah');
  await expect(person(page, 'dan')).toBeVisible();
  await expect(tab(page, 'Personnes')).toBeVisible();
  await button(page, 'Lancer la recherche').click();
  await expect(tab(page, 'Personnes, 1')).toBeVisible();

  await backend('dev/rule', { method: 'GET', path: 'api/page_categories', status: 500, times: 4 });
  await button(page, 'Rechercher par catégorie').click();
  await expect(button(page, 'Réessayer')).toBeVisible({ timeout: 20_000 });
  await expect(button(page, 'Rechercher')).toBeDisabled();
  await button(page, 'Réessayer').click();
  await expect(page.getByText('Art et artisanat')).toBeVisible();
});

test('a hashtag in a result is searched in the same screen, each time it is tapped', async ({ page }) => {
  await tab(page, /^Opinions/).click();
  for (const text of ['randonnée', 'RANDONNÉE']) {
    await search(page, text);
    await page.getByRole('link', { name: '#randonnée' }).last().click();
    await expect(box(page)).toHaveValue('#randonnée');
  }
  await page
    .getByRole('button', { name: /^Ouvrir l'opinion/ })
    .first()
    .click();
  await expect(page.getByRole('heading', { name: 'Opinion' })).toBeVisible();
  await button(page, 'Retour').click();
  await expect(box(page)).toHaveValue('#randonnée');
  await button(page, 'Retour').click();
  await expect(box(page)).toBeHidden();
});

test('a hashtag opens the opinions that bear it, whatever its sentence puts behind it', async ({ page, app }) => {
  const ben = await apiAs('ben', app.api);
  for (const sond_caption of ['Vue sur #Grandlahou.', 'Encore #Grandlahou, toujours']) {
    const opinion = new FormData();
    opinion.append('sond_caption', sond_caption);
    opinion.append('sond_diffusion', '0');
    await ben('POST', 'api/opinions/v2/store', opinion);
  }
  await button(page, 'Retour').click();
  await tab(page, 'Récentes').click();
  await page.getByRole('link', { name: '#Grandlahou' }).first().click();
  await expect(page.getByRole('tab', { name: 'Opinions, 2', selected: true })).toBeVisible();
  await expect(page.getByText('Vue sur').last()).toBeVisible();
});

test('a request is answered once, and comes back when the answer fails', async ({ page, backend }) => {
  const answers = [sent(page, 'approve-request-buddy'), sent(page, 'refuse-buddy-invitation')];
  await search(page, 'Dan Mensah');
  await backend('dev/rule', { method: 'POST', path: 'api/profile/approve-request-buddy', status: 500 });
  let letThrough = () => {};
  const held = new Promise<void>((resolve) => (letThrough = resolve));
  await page.route('**/approve-request-buddy', (route) => held.then(() => route.continue()));
  await button(page, 'Accepter').dblclick();
  await expect(button(page, 'Écrire à Dan Mensah')).toBeVisible(); // at once, and unopened by the second press
  letThrough();
  await button(page, 'OK').click();
  await button(page, 'Accepter').dblclick();
  await expect(button(page, 'Écrire à Dan Mensah')).toBeVisible();
  expect(answers.map(({ length }) => length)).toEqual([2, 0]);
});

test('people are found by a badge and asked, pages by a category', async ({ page, backend }) => {
  await button(page, 'Rechercher par badge').click();
  await button(page, 'Rechercher').click();
  await expect(page.getByText('5 personnes')).toBeVisible();
  await button(page, 'Devenir pote').dblclick();
  await expect(page.getByRole('button', { name: 'Annuler' })).toHaveCount(2);

  await button(page, 'Ajouter un critère').click();
  await backend('dev/rule', { method: 'POST', path: 'api/search/search', status: 500 });
  await button(page, 'Rechercher').click();
  await button(page, 'OK').click();
  await expect(page.getByText('5 personnes')).toBeVisible();
  await button(page, 'Rechercher').click();
  await expect(page.getByText('5 personnes')).toBeHidden();

  await button(page, 'Retour').click();
  await button(page, 'Rechercher par catégorie').click();
  await expect(page.getByText('Art et artisanat')).toBeVisible();
  await button(page, 'Rechercher').click();
  await expect(page.getByText('1 page')).toBeVisible();
  await expect(person(page, 'atelier_indigo').last()).toBeVisible();
});
