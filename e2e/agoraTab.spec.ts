import type { Page } from '@playwright/test';
import { button, closeAlert, expect, signIn, tapPush, test } from './fixtures';

const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });

/** The French text ends with a semicolon. */
const SAVE = 'Enregistrer;';

async function openTab(page: Page) {
  await page.getByRole('tab', { name: 'Agoras' }).click();
  await expect(button(page, 'Créer une Agora')).toBeVisible();
}

test('an agora is created once although answers fail or are lost, and is edited', async ({ page, app, backend }) => {
  await signIn(page, 'awa');
  await openTab(page);
  await button(page, 'Créer une Agora').click();
  await button(page, 'Créer').click();
  await expect(page.getByText('Requis')).toHaveCount(2);

  await page.getByLabel('Titre').fill('Le banc vert');
  await page.getByLabel('Description et charte').fill('Un banc, et ceux qui s’y assoient.');
  await backend('dev/rule', { method: 'POST', path: 'api/agoras', times: 1, status: 200, body: { success: false } });
  await button(page, 'Créer').click();
  await closeAlert(page, 'réessayez');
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
  await button(page, SAVE).click();
  await closeAlert(page, 'réessayez');
  // The list can't be reloaded, but shows the new title all the same.
  await backend('dev/rule', { method: 'GET', path: 'api/agoras', times: 1, status: 500 });
  await button(page, SAVE).click();
  await expect(heading(page, 'Le banc bleu')).toBeVisible();

  await button(page, 'Retour').click();
  await expect(page.getByRole('link', { name: /Le banc bleu/ })).toHaveCount(1);
  await expect(page.getByText('Le banc vert')).toHaveCount(0);
});

test('the form of a new agora keeps its text after a tapped push, but not after "Annuler"', async ({ page, app }) => {
  await signIn(page, 'awa');
  await openTab(page);
  const title = page.getByLabel('Titre');
  await button(page, 'Créer une Agora').click();
  await expect(title).toHaveValue('');
  await title.fill('Le banc');
  for (const path of ['opinion/5', 'agora/1']) {
    await tapPush(page, app, path);
    await expect(title).toBeHidden();
    await openTab(page);
    await button(page, 'Créer une Agora').click();
    await expect(title).toHaveValue('Le banc');
  }
  await button(page, 'Annuler').click();
  await button(page, 'Créer une Agora').click();
  await expect(title).toHaveValue('');
});

test('a suggested agora can be joined, left and removed, and each failure is undone', async ({ page, backend }) => {
  await signIn(page, 'awa');
  await openTab(page);
  const suggestionButton = (words: string) => button(page, `${words}, Wax, lin et fil`);
  const row = page.getByRole('link', { name: /^Wax, lin et fil.*ouverte/ });

  await backend('dev/rule', { method: 'POST', path: 'api/agoras/join', times: 1, status: 500 });
  await suggestionButton('Participer').click();
  await closeAlert(page, 'réessayez');
  await suggestionButton('Participer').click();
  await expect(suggestionButton('Annuler la demande')).toBeVisible();
  await expect(row).toHaveCount(1);
  await page.waitForTimeout(500); // a faster press would count as a double tap
  await suggestionButton('Annuler la demande').click();
  await expect(suggestionButton('Participer')).toBeVisible();
  await expect(row).toHaveCount(0);

  await backend('dev/rule', { method: 'POST', path: 'api/agoras/agora-to-know/mute', times: 1, status: 500 });
  await suggestionButton('Retirer').click();
  await closeAlert(page, 'réessayez');
  await suggestionButton('Retirer').click();
  await expect(suggestionButton('Retirer')).toHaveCount(0);
  await page.getByRole('tab', { name: 'Publique' }).click();
  await openTab(page);
  await expect(button(page, 'Retirer, Trains de nuit')).toBeAttached();
  await expect(suggestionButton('Retirer')).toHaveCount(0);
});
