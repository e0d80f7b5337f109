import type { Page } from '@playwright/test';
import { expect, holdRequests, recordRequests, signIn, test, topButton } from './fixtures';
import { apiAs } from './apiAs';

const tab = (page: Page, name: string | RegExp) => page.getByRole('tab', { name, exact: true });
const box = (page: Page) => page.getByRole('textbox', { name: 'Rechercher' });
const person = (page: Page, username: string) => page.getByRole('link', { name: new RegExp(`, @${username}$`) });

async function search(page: Page, text: string) {
  await box(page).fill(text);
  await topButton(page, 'Lancer la recherche').click();
}

test.beforeEach(async ({ page }) => {
  await signIn(page, 'awa');
  await topButton(page, 'Rechercher').click();
});

test('a late answer to an older search does not replace the results of the current one', async ({ page, backend }) => {
  const counts = recordRequests(page, 'search_counts');
  await expect(box(page)).toBeFocused(); // the search opens without a text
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

  await topButton(page, 'Retour').click();
  await topButton(page, 'Rechercher').click();
  await expect(tab(page, 'Personnes')).toBeVisible();
  await box(page).click();
  await topButton(page, 'Dan Mensah').click();
  await expect(person(page, 'dan')).toBeVisible();
  await box(page).press('s');
  await expect(person(page, 'dan')).toBeHidden();
});

test('counts and categories that fail to load do not show as zero, and can be reloaded', async ({ page, backend }) => {
  await backend('dev/rule', { method: 'POST', path: 'api/search/search_counts', status: 500 });
  await search(page, 'Dan Mensah');
  await expect(person(page, 'dan')).toBeVisible();
  await expect(tab(page, 'Personnes')).toBeVisible();
  await topButton(page, 'Lancer la recherche').click();
  await expect(tab(page, 'Personnes, 1')).toBeVisible();

  await backend('dev/rule', { method: 'GET', path: 'api/page_categories', status: 500, times: 4 });
  await topButton(page, 'Rechercher par catégorie').click();
  await expect(topButton(page, 'Réessayer')).toBeVisible({ timeout: 20_000 });
  await expect(topButton(page, 'Rechercher')).toBeDisabled();
  await topButton(page, 'Réessayer').click();
  await expect(page.getByText('Art et artisanat')).toBeVisible();
});

test('the same search again shows what was missing before', async ({ page, app }) => {
  const ben = await apiAs('ben', app.api);
  await tab(page, 'Pages').click();
  await search(page, 'Banc public');
  await expect(page.getByText('Aucun résultat').last()).toBeVisible();
  await ben('POST', 'api/pages', { user_name: 'Banc public', user_username: 'banc', user_email: 'b@c.fr' });
  await topButton(page, 'Lancer la recherche').click();
  await expect(tab(page, 'Pages, 1')).toBeVisible();
  await expect(person(page, 'banc')).toBeVisible();
});

test('a tap on a hashtag in a result searches for it on the same screen', async ({ page }) => {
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
  await topButton(page, 'Retour').click();
  await expect(box(page)).toHaveValue('#randonnée');
  await topButton(page, 'Retour').click();
  await expect(box(page)).toBeHidden();
});

test('a hashtag finds all its opinions, also when a full stop or a comma follows it', async ({ page, app }) => {
  const ben = await apiAs('ben', app.api);
  for (const sond_caption of ['Vue sur #Grandlahou.', 'Encore #Grandlahou, toujours']) {
    const opinion = new FormData();
    opinion.append('sond_caption', sond_caption);
    opinion.append('sond_diffusion', '0');
    await ben('POST', 'api/opinions/v2/store', opinion);
  }
  await topButton(page, 'Retour').click();
  await tab(page, 'Récentes').click();
  await page.getByRole('link', { name: '#Grandlahou' }).first().click();
  await expect(page.getByRole('tab', { name: 'Opinions, 2', selected: true })).toBeVisible();
  await expect(page.getByText('Vue sur').last()).toBeVisible();
});

test('a buddy request is accepted once, and returns when accepting fails', async ({ page, backend }) => {
  const answers = [recordRequests(page, 'approve-request-buddy'), recordRequests(page, 'refuse-buddy-invitation')];
  await search(page, 'Dan Mensah');
  await backend('dev/rule', { method: 'POST', path: 'api/profile/approve-request-buddy', status: 500 });
  const release = await holdRequests(page, '**/approve-request-buddy');
  await topButton(page, 'Accepter').dblclick();
  await expect(topButton(page, 'Écrire à Dan Mensah')).toBeVisible(); // the second press must not open the chat
  release();
  await topButton(page, 'OK').click();
  await topButton(page, 'Accepter').dblclick();
  await expect(topButton(page, 'Écrire à Dan Mensah')).toBeVisible();
  expect(answers.map(({ length }) => length)).toEqual([2, 0]);
});

test('a user finds people by badge and pages by category', async ({ page, backend }) => {
  await topButton(page, 'Rechercher par badge').click();
  await topButton(page, 'Rechercher').click();
  await expect(page.getByText('5 personnes')).toBeVisible();
  await topButton(page, 'Devenir pote').dblclick();
  await expect(page.getByRole('button', { name: 'Annuler' })).toHaveCount(2);

  await topButton(page, 'Ajouter un critère').click();
  await backend('dev/rule', { method: 'POST', path: 'api/search/search', status: 500 });
  await topButton(page, 'Rechercher').click();
  await topButton(page, 'OK').click();
  await expect(page.getByText('5 personnes')).toBeVisible();
  await topButton(page, 'Rechercher').click();
  await expect(page.getByText('5 personnes')).toBeHidden();

  await topButton(page, 'Retour').click();
  await topButton(page, 'Rechercher par catégorie').click();
  await expect(page.getByText('Art et artisanat')).toBeVisible();
  await topButton(page, 'Rechercher').click();
  await expect(page.getByText('1 page')).toBeVisible();
  await expect(person(page, 'atelier_indigo').last()).toBeVisible();
});
