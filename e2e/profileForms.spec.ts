import type { Page } from '@playwright/test';
import { expect, signIn, test } from './fixtures';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const answer = (page: Page, words: string) =>
  expect(page.getByRole('alertdialog').filter({ hasText: words })).toBeVisible();

test('a newcomer chooses badges, and tells more in the profile', async ({ page, backend }) => {
  await signIn(page, 'chloe');
  await expect(page.getByRole('heading', { name: 'Chloé Lambert - Badges' })).toBeVisible();
  await page.keyboard.press('Escape'); // as the back button of a phone
  await button(page, 'Mettre à jour les badges').click();
  await answer(page, 'Sélectionnez au moins un badge par catégorie.');
  await button(page, 'OK').click();
  for (const [family, badge] of [
    ['Objectif de vie', 'Humanitaire'],
    ['Travail', 'Restauration'],
    ['Loisir', 'Randonnée'],
    ['Nourriture', 'Riz'],
    ['Couleur', 'Blanc'],
  ] as const) {
    await page.getByRole('combobox', { name: family }).click();
    await page.getByRole('radio', { name: badge }).click();
  }
  // The answer is lost: sent again, it would be refused as a second change.
  await backend('dev/rule', { method: 'PUT', path: 'api/user/update-badges', lose: true, times: 1 });
  await button(page, 'Mettre à jour les badges').click();
  await expect(page.getByRole('tab', { name: 'Publique' })).toBeVisible();

  await page.goto('/profiles/user/chloe');
  await expect(button(page, 'Modifier vos badges')).toBeVisible();
  await backend('dev/rule', { method: 'GET', path: 'api/user/edit-profile', delay: 1500, times: 1 });
  await button(page, 'Éditer').click();
  await page.getByRole('textbox', { name: 'Ville' }).fill('Bouaké'); // before the stored profile has arrived
  await expect(button(page, 'Enregistrer')).toBeDisabled();
  await page.getByRole('textbox', { name: 'Site web' }).fill('chloe');
  await expect(page.getByText(/^Entrez une adresse valide/)).toBeVisible();
  await page.getByRole('textbox', { name: 'Site web' }).fill('chloe.example');
  await page.getByRole('textbox', { name: 'Pseudonyme' }).fill('ben');
  await button(page, 'Enregistrer').click();
  await answer(page, 'Ce surnom est déjà utilisé');
  await button(page, 'OK').click();
  await page.getByRole('textbox', { name: 'Pseudonyme' }).fill('chloe_l');
  await button(page, 'Enregistrer').click();
  await expect(page.getByText('Votre profil a été modifié avec succès.')).toBeVisible();
  for (const words of ['@chloe_l', 'Bouaké, France', 'chloe.example']) {
    await expect(page.getByText(words, { exact: true })).toBeVisible();
  }
});
