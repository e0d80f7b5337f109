import type { Page } from '@playwright/test';
import { expect, password, signIn, test } from './journey';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const dialog = (page: Page) => page.getByRole('alertdialog');

async function isTold(page: Page, words: string) {
  await expect(dialog(page)).toContainText(words);
  await dialog(page).getByRole('button', { name: 'OK' }).click();
}

async function openSettings(page: Page, name: string) {
  await page.getByRole('tab', { name: 'Agoras' }).click();
  await page.getByRole('button', { name: 'Mon profil' }).click();
  await button(page, 'Paramètres').click();
  await expect(page.getByRole('heading', { name: `Paramètres - ${name}` })).toBeVisible();
}

async function addAccount(page: Page, name: string) {
  await button(page, 'Ajouter un compte').click();
  await page.getByPlaceholder('Email ou Matricule').fill(`${name}@vokari.example`);
  await page.getByPlaceholder('Mot de passe').fill(password);
  await button(page, 'Se connecter').click();
  await isTold(page, 'Compte ajouté.');
}

async function switchTo(page: Page, name: string) {
  await page.getByRole('button', { name: `Se connecter à ${name}` }).click();
  await expect(page.getByText('Connexion en cours...')).toBeVisible();
  await openSettings(page, name);
}

test('a page is created and given an administrator, who accepts and signs in as it', async ({ page }) => {
  test.slow(); // four sessions
  await signIn(page, 'awa');
  await openSettings(page, 'Awa Koné');
  await button(page, 'Créer page').click();
  await page.getByLabel('Nom de la page').fill('Maison');
  await page.getByLabel('Description de la page.').fill('Du café');
  await page.getByLabel('Email de la page').fill('cafe@vokari.example');
  await button(page, 'Créer page').click();
  await isTold(page, 'Ce pseudonyme est déjà utilisé.');
  await page.getByLabel('Nom de la page').fill('Petit Café');
  await button(page, 'Créer page').click();
  await isTold(page, 'Page créée');

  await button(page, 'Petit Café').click();
  await button(page, 'Paramètres de la page').click();
  await page.getByRole('button', { name: 'Inviter un administrateur' }).click();
  await page.getByPlaceholder('Recherche...').fill('Dan Mensah');
  await button(page, 'Lancer la recherche').click();
  await button(page, 'Inviter').click();
  await page.getByRole('combobox').click();
  await page.getByRole('radio', { name: 'Propriétaire' }).click();
  await button(page, 'Confirmer').click();
  await isTold(page, 'Demande de modération envoyée');
  await expect(button(page, 'Invité(e)')).toBeVisible();
  await button(page, 'Retour').click();
  await button(page, 'Retour').click();

  await addAccount(page, 'dan');
  await switchTo(page, 'Dan Mensah');
  await page.getByRole('button', { name: 'Liste des demandes' }).click();
  await button(page, 'Confirmer').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Confirmer' }).click();
  await isTold(page, 'Demande de moderation acceptée');
  await expect(page.getByText('Aucune demande de modération disponible')).toBeVisible();
  await button(page, 'Retour').click();

  await button(page, 'Petit Café').click();
  await button(page, 'Se connecter à Petit Café').click();
  await expect(page.getByText('Connexion en cours...')).toBeVisible();
  await button(page, 'Mettre à jour plus tard').click(); // a new account is offered its badges first
  await openSettings(page, 'Petit Café');
  await expect(page.getByText('Mes comptes')).toBeHidden();
  await switchTo(page, 'Dan Mensah');
});

test('a switch in the middle of an upload, on a slow back end, leaves nothing to the next account', async ({
  page,
  backend,
}) => {
  await signIn(page, 'awa');
  await backend('dev/rule', { method: 'POST', path: 'api/opinions/v2/store', times: 1, delay: 30_000, drop: true });
  const uploads: string[] = [];
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.url().endsWith('opinions/v2/store')) uploads.push('sent');
  });
  page.on('requestfailed', (request) => request.url().endsWith('opinions/v2/store') && uploads.push('ended'));
  await page.getByRole('tab', { name: 'Opinion' }).click();
  await page.getByPlaceholder('Entrez votre opinion ici').fill('Un mot de Awa');
  await button(page, 'Publier').click();

  await openSettings(page, 'Awa Koné');
  await addAccount(page, 'ben');
  await addAccount(page, 'dan');
  expect(uploads).toEqual(['sent']);
  await backend('dev/rule', { method: 'GET', path: 'api/get-user', times: 1, delay: 2000 });
  await switchTo(page, 'Dan Mensah');

  expect(uploads).toEqual(['sent', 'ended']);
  await expect(page.getByRole('button', { name: /Ben Whitaker|Maison Baobab/ })).toHaveCount(0);
  await expect(page.getByRole('progressbar', { name: 'Publication...' })).toHaveCount(0);
  const inTheClear = await page.evaluate(() =>
    JSON.stringify(Object.entries(localStorage).filter(([key]) => !key.startsWith('secure:'))),
  );
  expect(inTheClear).not.toMatch(/Un mot de Awa|access_token|user_token/);
});
