import { button, closeAlert, expect, signIn, test } from './fixtures';

test('a new user chooses badges and completes the profile', async ({ page, backend }) => {
  await signIn(page, 'chloe');
  await expect(page.getByRole('heading', { name: 'Chloé Lambert - Badges' })).toBeVisible();
  await page.keyboard.press('Escape'); // the back button of a phone
  await button(page, 'Mettre à jour les badges').click();
  await closeAlert(page, 'Sélectionnez au moins un badge par catégorie.');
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
  // The answer is lost. The server would refuse the same request again, as a second change.
  await backend('dev/rule', { method: 'PUT', path: 'api/user/update-badges', lose: true, times: 1 });
  await button(page, 'Mettre à jour les badges').click();
  await expect(page.getByRole('tab', { name: 'Publique' })).toBeVisible();

  await page.goto('/profiles/user/chloe');
  await expect(button(page, 'Modifier vos badges')).toBeVisible();
  await backend('dev/rule', { method: 'GET', path: 'api/user/edit-profile', delay: 1500, times: 1 });
  await button(page, 'Éditer').click();
  await page.getByRole('textbox', { name: 'Ville' }).fill('Bouaké'); // before the profile has loaded
  await expect(button(page, 'Enregistrer')).toBeDisabled();
  await page.getByRole('textbox', { name: 'Site web' }).fill('chloe');
  await expect(page.getByText(/^Entrez une adresse valide/)).toBeVisible();
  await page.getByRole('textbox', { name: 'Site web' }).fill('chloe.example');
  await page.getByRole('textbox', { name: 'Pseudonyme' }).fill('ben');
  await button(page, 'Enregistrer').click();
  await closeAlert(page, 'Ce surnom est déjà utilisé');
  await page.getByRole('textbox', { name: 'Pseudonyme' }).fill('chloe_l');
  await button(page, 'Enregistrer').click();
  await expect(page.getByText('Votre profil a été modifié avec succès.')).toBeVisible();
  for (const words of ['@chloe_l', 'Bouaké, France', 'chloe.example']) {
    await expect(page.getByText(words, { exact: true })).toBeVisible();
  }
});
