import type { Page } from '@playwright/test';
import { expect, signIn, tapPush, test } from './fixtures';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });

async function isTold(page: Page, words = 'réessayez') {
  const dialog = page.getByRole('alertdialog');
  await expect(dialog).toContainText(words);
  await dialog.getByRole('button', { name: 'OK' }).click();
}

async function openTab(page: Page) {
  await page.getByRole('tab', { name: 'Agoras' }).click();
  await expect(button(page, 'Créer une Agora')).toBeVisible();
}

test('an agora is created once, whatever becomes of the answers, and edited', async ({ page, app, backend }) => {
  await signIn(page, 'awa');
  await openTab(page);
  await button(page, 'Créer une Agora').click();
  await button(page, 'Créer').click();
  await expect(page.getByText('Requis')).toHaveCount(2);

  await page.getByLabel('Titre').fill('Le banc vert');
  await page.getByLabel('Description et charte').fill('Un banc, et ceux qui s’y assoient.');
  await backend('dev/rule', { method: 'POST', path: 'api/agoras', times: 1, status: 200, body: { success: false } });
  await button(page, 'Créer').click();
  await isTold(page);
  await backend('dev/rule', { method: 'POST', path: 'api/agoras', times: 1, lose: true });
  await button(page, 'Créer').click();
  await expect(heading(page, 'Le banc vert')).toBeVisible();

  const edit = async () => {
    await button(page, 'Gérer l’agora').click();
    await page.getByRole('menuitem', { name: 'Modifier Agora' }).click();
  };
  await edit();
  await expect(page.getByRole('switch')).toBeChecked();
  await page.getByLabel('Titre').fill('Le banc bleu');
  await tapPush(page, app, 'opinion/5');
  await openTab(page);
  await page.getByRole('link', { name: /Le banc vert/ }).click();
  await edit();
  await expect(page.getByLabel('Titre')).toHaveValue('Le banc bleu');
  await backend('dev/rule', { method: 'PUT', path: 'api/agoras/{ago_id}', times: 1, status: 500 });
  await button(page, 'Enregistrer;').click();
  await isTold(page);
  await backend('dev/rule', { method: 'GET', path: 'api/agoras', times: 1, status: 500 });
  await button(page, 'Enregistrer;').click();
  await expect(heading(page, 'Le banc bleu')).toBeVisible();

  await button(page, 'Retour').click();
  await expect(page.getByRole('link', { name: /Le banc bleu/ })).toHaveCount(1);
  await expect(page.getByText('Le banc vert')).toHaveCount(0);
});

test('the form of a new agora outlives a tapped push, but not its closing', async ({ page, app }) => {
  await signIn(page, 'awa');
  await openTab(page);
  for (const [path, left] of [
    ['opinion/5', ''],
    ['agora/1', 'Le banc'],
  ] as const) {
    await button(page, 'Créer une Agora').click();
    await expect(page.getByLabel('Titre')).toHaveValue(left);
    await page.getByLabel('Titre').fill('Le banc');
    await tapPush(page, app, path);
    await expect(page.getByLabel('Titre')).toBeHidden();
    await openTab(page);
  }
  await button(page, 'Créer une Agora').click();
  await expect(page.getByLabel('Titre')).toHaveValue('Le banc');
  await button(page, 'Annuler').click();
  await button(page, 'Créer une Agora').click();
  await expect(page.getByLabel('Titre')).toHaveValue('');
});

test('a suggestion is asked for, withdrawn and removed; a refusal takes each back', async ({ page, backend }) => {
  await signIn(page, 'awa');
  await openTab(page);
  const of = (words: string) => button(page, `${words}, Wax, lin et fil`);
  const row = page.getByRole('link', { name: /^Wax, lin et fil.*ouverte/ });

  await backend('dev/rule', { method: 'POST', path: 'api/agoras/join', times: 1, status: 500 });
  await of('Participer').click();
  await isTold(page);
  await of('Participer').click();
  await expect(of('Annuler la demande')).toBeVisible();
  await expect(row).toHaveCount(1);
  await page.waitForTimeout(500); // sooner, it would count as the second half of a double tap
  await of('Annuler la demande').click();
  await expect(of('Participer')).toBeVisible();
  await expect(row).toHaveCount(0);

  await backend('dev/rule', { method: 'POST', path: 'api/agoras/agora-to-know/mute', times: 1, status: 500 });
  await of('Retirer').click();
  await isTold(page);
  await of('Retirer').click();
  await expect(of('Retirer')).toHaveCount(0);
  await page.getByRole('tab', { name: 'Publique' }).click();
  await openTab(page);
  await expect(button(page, 'Retirer, Trains de nuit')).toBeAttached();
  await expect(of('Retirer')).toHaveCount(0);
});
