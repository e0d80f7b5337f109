import type { Page } from '@playwright/test';
import { expect, password, signIn, test } from './journey';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

async function openSettings(page: Page) {
  await signIn(page, 'awa');
  await page.getByRole('tab', { name: 'Agoras' }).click();
  await button(page, 'Mon profil').click();
  await button(page, 'Paramètres').click();
}

async function answer(page: Page, says: string, press = 'OK') {
  const alert = page.getByRole('alertdialog');
  await expect(alert).toContainText(says);
  await alert.getByRole('button', { name: press }).click();
}

test('a setting is saved or taken back; a changed password signs in, blank and all', async ({ page, backend }) => {
  await openSettings(page);
  const mentions = page.getByRole('combobox', { name: 'Qui peut te mentionner ?' });
  await backend('dev/rule', {
    method: 'POST',
    path: 'api/user/set-user-settings',
    status: 200,
    body: { success: false },
  });
  await mentions.click();
  await page.getByRole('radio', { name: 'Personne' }).click();
  await answer(page, 'Désolé');
  await expect(mentions).toContainText('Tout le monde');
  const reloaded = page.waitForResponse(/get-user-settings/);
  await page.getByRole('radio', { name: 'Oui' }).click();
  await reloaded;
  await expect(page.getByRole('radio', { name: 'Oui' })).toBeChecked();

  await button(page, /Sécurité et mot de passe/).click();
  await page.getByPlaceholder('Votre mot de passe actuel').fill('wrong');
  await page.getByPlaceholder('Votre nouveau mot de passe', { exact: true }).fill('a new one ');
  await page.getByPlaceholder('Confirmez votre nouveau mot de passe').fill('a new one ');
  await button(page, 'Changer le mot de passe').click();
  await expect(page.getByRole('alert')).toHaveText('Votre mot de passe actuel est incorrect.');
  await page.getByPlaceholder('Votre mot de passe actuel').fill(password);
  await button(page, 'Changer le mot de passe').click();
  await answer(page, 'Mot de passe modifié');

  await button(page, 'Déconnexion').click();
  await answer(page, 'Êtes-vous sûr', 'Déconnexion');
  await page.getByPlaceholder('Email ou Matricule').fill('awa@vokari.example');
  await page.getByPlaceholder('Mot de passe').fill('a new one ');
  await button(page, 'Se connecter').click();
  await expect(page.getByRole('tab', { name: 'Publique' })).toBeVisible();
});

test('the whole way of a deletion, which fails once', async ({ page, backend }) => {
  await openSettings(page);
  await button(page, /Informations personnelles/).click();
  await button(page, /Désactivation et suppression de compte/).click();
  await page.getByRole('radio', { name: /Supprimer le compte/ }).click();
  await button(page, 'Continuer vers la suppression du compte').click();
  await expect(page.getByText('envoyée')).toBeHidden();

  await backend('dev/rule', { method: 'POST', path: 'api/profile/delete-account', status: 500, body: {} });
  await page.getByPlaceholder('Enter the reason').pressSequentially('trop de bruit');
  for (const outcome of ['Désolé', 'Demande de suppression envoyée.']) {
    await button(page, 'Envoyer la raison').click();
    await expect(page.getByRole('dialog')).toContainText('trop de bruit');
    await button(page, 'Confirmer').click();
    await answer(page, outcome);
  }
  await expect(page.getByPlaceholder('Email ou Matricule')).toBeVisible();
  await expect.poll(() => page.evaluate(() => JSON.stringify(localStorage))).not.toMatch(/awa@|account_token/);
});

test('a verification request is sent, and no copy of the document stays', async ({ page }) => {
  await openSettings(page);
  await button(page, 'Demande de vérification').click();
  for (const side of ['recto', 'verso']) {
    const chooser = page.waitForEvent('filechooser');
    await button(page, `Ajouter le ${side} du document`).first().click();
    await (await chooser).setFiles('src/assets/picture_men.jpeg');
    await expect(button(page, `Retirer le ${side}`)).toBeVisible();
  }
  const copy = await page.locator('img[src^="blob:"]').first().getAttribute('src');
  await page.getByPlaceholder('Votre nom legal*').fill('Koné');
  await page.getByPlaceholder('Votre prénom legal*').fill('Awa');
  await button(page, 'Votre date de naissance*').click();
  await page.locator('input[type=date]').fill('1990-05-17');
  await button(page, 'Confirmer').click();
  await expect(page.getByText('17-05-1990')).toBeVisible();
  await page.getByPlaceholder('Votre lien Wikipedia').fill('https://example.org/awa');
  await button(page, 'Soumettre').click();
  await answer(page, 'Demande de vérification envoyée');
  await expect(button(page, 'Déconnexion')).toBeVisible();
  await expect(page.evaluate((uri) => fetch(uri!), copy)).rejects.toThrow();
});
