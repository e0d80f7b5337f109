import { addAccount, openSettings, switchTo } from './accounts';
import { button, closeAlert, expect, signIn, test } from './fixtures';

test('a user creates a page and invites an administrator, who accepts and signs in as the page', async ({ page }) => {
  test.slow(); // four sessions
  await signIn(page, 'awa');
  await openSettings(page, 'Awa Koné');
  await button(page, 'Créer page').click();
  await page.getByLabel('Nom de la page').fill('Maison');
  await page.getByLabel('Description de la page.').fill('Du café');
  await page.getByLabel('Email de la page').fill('cafe@vokari.example');
  await button(page, 'Créer page').click();
  await closeAlert(page, 'Ce pseudonyme est déjà utilisé.');
  await page.getByLabel('Nom de la page').fill('Petit Café');
  await button(page, 'Créer page').click();
  await closeAlert(page, 'Page créée');

  await button(page, 'Petit Café').click();
  await button(page, 'Paramètres de la page').click();
  await page.getByRole('button', { name: 'Inviter un administrateur' }).click();
  await page.getByPlaceholder('Recherche...').fill('Dan Mensah');
  await button(page, 'Lancer la recherche').click();
  await button(page, 'Inviter').click();
  await page.getByRole('combobox').click();
  await page.getByRole('radio', { name: 'Propriétaire' }).click();
  await button(page, 'Confirmer').click();
  await closeAlert(page, 'Demande de modération envoyée');
  await expect(button(page, 'Invité(e)')).toBeVisible();
  await button(page, 'Retour').click();
  await button(page, 'Retour').click();

  await addAccount(page, 'dan');
  await switchTo(page, 'Dan Mensah');
  await page.getByRole('button', { name: 'Liste des demandes' }).click();
  await button(page, 'Confirmer').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Confirmer' }).click();
  await closeAlert(page, 'Demande de moderation acceptée');
  await expect(page.getByText('Aucune demande de modération disponible')).toBeVisible();
  await button(page, 'Retour').click();

  await button(page, 'Petit Café').click();
  await button(page, 'Se connecter à Petit Café').click();
  await expect(page.getByText('Connexion en cours...')).toBeVisible();
  await button(page, 'Mettre à jour plus tard').click(); // a new account has to choose badges first
  await openSettings(page, 'Petit Café');
  await expect(page.getByText('Mes comptes')).toBeHidden(); // a page can only switch back to its administrator
  await switchTo(page, 'Dan Mensah');
});
