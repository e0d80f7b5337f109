import { openSettings } from './accounts';
import { button, closeAlert, expect, password, signIn, test } from './fixtures';

test('a setting is saved, or undone after a failure, and a new password with a space at its end works', async ({
  page,
  backend,
}) => {
  await signIn(page, 'awa');
  await openSettings(page, 'Awa Koné');
  const mentions = page.getByRole('combobox', { name: 'Qui peut te mentionner ?' });
  await backend('dev/rule', {
    method: 'POST',
    path: 'api/user/set-user-settings',
    status: 200,
    body: { success: false },
  });
  await mentions.click();
  await page.getByRole('radio', { name: 'Personne' }).click();
  await closeAlert(page, 'Désolé');
  await expect(mentions).toContainText('Tout le monde');
  const reloaded = page.waitForResponse(/get-user-settings/);
  const noEmails = page
    .getByRole('radiogroup', { name: /Se désabonner des notifications/ })
    .getByRole('radio', { name: 'Oui' });
  await noEmails.click();
  await reloaded;
  await expect(noEmails).toBeChecked();

  await button(page, /Sécurité et mot de passe/).click();
  await page.getByPlaceholder('Votre mot de passe actuel').fill('wrong');
  await page.getByPlaceholder('Votre nouveau mot de passe', { exact: true }).fill('a new one ');
  await page.getByPlaceholder('Confirmez votre nouveau mot de passe').fill('a new one ');
  await button(page, 'Changer le mot de passe').click();
  await expect(page.getByRole('alert')).toHaveText('Votre mot de passe actuel est incorrect.');
  await page.getByPlaceholder('Votre mot de passe actuel').fill(password);
  await button(page, 'Changer le mot de passe').click();
  await closeAlert(page, 'Mot de passe modifié');

  await button(page, 'Déconnexion').click();
  await closeAlert(page, 'Êtes-vous sûr', 'Déconnexion');
  await page.getByPlaceholder('Email ou Matricule').fill('awa@vokari.example');
  await page.getByPlaceholder('Mot de passe').fill('a new one ');
  await button(page, 'Se connecter').click();
  await expect(page.getByRole('tab', { name: 'Publique' })).toBeVisible();
});

test('a user deletes the account at the second try', async ({ page, backend }) => {
  await signIn(page, 'awa');
  await openSettings(page, 'Awa Koné');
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
    await closeAlert(page, outcome);
  }
  await expect(page.getByPlaceholder('Email ou Matricule')).toBeVisible();
  await expect.poll(() => page.evaluate(() => JSON.stringify(localStorage))).not.toMatch(/awa@|account_token/);
});

test('a verification request is sent, and the copy of the document is deleted', async ({ page }) => {
  await signIn(page, 'awa');
  await openSettings(page, 'Awa Koné');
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
  await closeAlert(page, 'Demande de vérification envoyée');
  await expect(button(page, 'Déconnexion')).toBeVisible();
  await expect(page.evaluate((uri) => fetch(uri!), copy)).rejects.toThrow();
});

test('the next account sees no notifications, searches, drafts or chats of the previous one', async ({
  page,
  backend,
}) => {
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click();
  const tab = (name: string) => page.getByRole('tab', { name }).last().click();
  const field = (name?: string) => page.getByRole('textbox', { name }).last();
  const openers = {
    bell: () => press(/^Notifications/),
    search: () => press('Rechercher'),
    async chat(partner: RegExp) {
      await tab('One-to-one');
      await page.getByRole('link', { name: partner }).click();
    },
  };

  await signIn(page, 'awa');
  await openers.bell();
  await expect(page.getByText('a commenté votre opinion').first()).toBeVisible();
  await press('Retour');
  await openers.search();
  await field('Rechercher').fill('recherche à moi');
  await press('Lancer la recherche');
  await press('Retour');
  await tab('Opinion');
  await page.getByPlaceholder('Entrez votre opinion ici').fill('brouillon à moi');
  await press('Annuler');
  await openers.chat(/^Ben Whitaker/);
  await backend('dev/rule', { method: 'POST', path: 'api/user/v2/sendMessage', times: 99, delay: 60_000, drop: true });
  await field('Message').fill('message à moi');
  await press('Envoyer');
  await press('Retour');
  await press(/^Mon profil/);
  await press('Paramètres');
  await press('Déconnexion');
  await closeAlert(page, 'Êtes-vous sûr', 'Déconnexion');

  // `signIn` would reload the page, and with it everything in memory.
  await page.getByPlaceholder('Email ou Matricule').fill('ben@vokari.example');
  await backend('dev/reset');
  await page.getByPlaceholder('Mot de passe').fill(password);
  await press('Se connecter');
  await openers.chat(/^Awa Koné/);
  await expect(page.getByTestId('message').first()).toBeVisible();
  await expect(page.getByText('message à moi')).toHaveCount(0);
  await press('Retour');
  await expect(page.getByRole('link', { name: /^Mariam Touré/ })).toHaveCount(0);
  await openers.bell();
  await expect(page.getByText("Vous n'avez pas de notification")).toBeVisible();
  await press('Retour');
  await openers.search();
  await field('Rechercher').click();
  await expect(page.getByText('recherche à moi')).toHaveCount(0);
  await press('Retour');
  await tab('Opinion');
  await expect(page.getByPlaceholder('Entrez votre opinion ici')).toHaveValue('');
  // Unsent data of the previous account is stored under `aside…` keys, which the next account never reads.
  const stored = await page.evaluate(() => Object.entries(localStorage).filter(([key]) => !key.startsWith('aside')));
  expect(JSON.stringify(stored)).not.toMatch(/à moi\b/);
});
