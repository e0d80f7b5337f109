import { expect, password, signIn, test } from './fixtures';

test('a wrong password shows an error under the field, which keeps its text', async ({ page }) => {
  await page.goto('/');
  await page.getByPlaceholder('Email ou Matricule').fill('awa@vokari.example');
  await page.getByPlaceholder('Mot de passe').fill('wrong');
  await page.getByRole('button', { name: 'Se connecter' }).click();
  await expect(page.getByRole('alert')).toBeVisible();
  await expect(page.getByPlaceholder('Email ou Matricule')).toHaveValue('awa@vokari.example');

  await page.getByPlaceholder('Mot de passe').fill(password);
  await page.getByRole('button', { name: 'Se connecter' }).click();
  await expect(page.getByRole('tab', { name: 'Publique' })).toHaveAttribute('aria-selected', 'true');
});

test('without a server the sign-in shows a busy button, then an error, and keeps its text', async ({
  page,
  backend,
}) => {
  await backend('dev/rule', { method: 'POST', path: 'api/login', times: 99, drop: true });
  await page.goto('/');
  await page.getByPlaceholder('Email ou Matricule').fill('awa@vokari.example');
  await page.getByPlaceholder('Mot de passe').fill(password);
  const button = page.getByRole('button', { name: 'Se connecter' });
  await button.click();
  await expect(button).toBeDisabled();
  await expect(page.getByRole('alertdialog')).toContainText('Aucune connexion internet');
  await page.getByRole('alertdialog').getByRole('button').click();
  await expect(page.getByPlaceholder('Mot de passe')).toHaveValue(password);
  await backend('dev/reset');
  await button.click();
  await expect(page.getByRole('tab', { name: 'Publique' })).toBeVisible();
});

test('tabs, theme and language work, and the next account finds no data of the previous one', async ({ page }) => {
  await signIn(page, 'awa');
  for (const tab of ['Potes', 'One-to-one', 'Agoras', 'Publique']) {
    await page.getByRole('tab', { name: tab }).click();
    await expect(page.getByRole('tab', { name: tab })).toHaveAttribute('aria-selected', 'true');
  }
  await page.getByRole('tab', { name: 'Opinion' }).click();
  await expect(page.getByRole('tab', { name: 'Publique' })).toBeHidden(); // the composer hides the tab bar
  await page.getByRole('button', { name: 'Annuler' }).click();

  await page.getByRole('tab', { name: 'Agoras' }).click();
  await page.getByRole('button', { name: 'Mon profil' }).click();
  await page.getByRole('button', { name: 'Paramètres' }).click();
  await page.getByRole('combobox', { name: 'Theme' }).click();
  await page.getByRole('radio', { name: 'Dark' }).click();
  await page.getByRole('combobox', { name: 'Langue', exact: true }).click();
  await page.getByRole('radio', { name: 'Anglais' }).click();
  await expect(page.getByRole('tab', { name: 'Buddies' })).toBeVisible();
  await page.reload();
  await expect(page.getByRole('tab', { name: 'Buddies' })).toBeVisible(); // the theme and the language are stored
  // The one in the header, since cards have one too.
  await page.getByRole('button', { name: 'My profile' }).first().click();
  await page.getByRole('button', { name: 'Settings' }).click();
  await expect(page.getByRole('combobox', { name: 'Theme' })).toContainText('Dark');

  await page.getByRole('button', { name: 'LogOut' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'LogOut' }).click();
  await expect(page.getByPlaceholder('Email ou Matricule')).toBeVisible(); // the language of the phone is French
  const { 'store:vokari-store': slices, ...keys } = await page.evaluate(() => ({ ...localStorage }));
  const otherSlices = { ...JSON.parse(slices), ReducerMultiAccount: null }; // saved accounts are kept
  expect(JSON.stringify([keys, otherSlices])).not.toContain('awa');
  await signIn(page, 'ben');
  await page.getByRole('tab', { name: 'Agoras' }).click();
  await page.getByRole('button', { name: 'Mon profil' }).click();
  await page.getByRole('button', { name: 'Paramètres' }).click();
  await expect(page.getByRole('heading', { name: /^Paramètres - Ben/ })).toBeVisible();
  await expect(page.getByRole('button', { name: /Awa|Maison Baobab/ })).toHaveCount(0); // Awa and her page
});

test('a link in the address opens its screen', async ({ page }) => {
  await signIn(page, 'awa');
  await page.goto('/opinion/select/0/12');
  await expect(page.getByRole('heading', { name: 'Opinion' })).toBeVisible();
  expect(new URL(page.url()).pathname).toBe('/opinion/select/0/12');
});

test('the session continues when the phone can read the token again', async ({ page }) => {
  await signIn(page, 'awa');
  await page.addInitScript(() => {
    const read = Storage.prototype.getItem;
    Storage.prototype.getItem = function (key) {
      if (key === 'secure:token' && !('isUnlocked' in window)) throw new Error('locked');
      return read.call(this, key);
    };
  });
  await page.reload();
  await expect(page.getByText('Votre téléphone ne donne pas accès à votre session')).toBeVisible();
  await page.evaluate(() => Object.assign(window, { isUnlocked: true }));
  await expect(page.getByRole('tab', { name: 'Publique' })).toBeVisible();
});

test('an expired token signs out, and the unsent opinion is published after the next sign-in', async ({
  page,
  backend,
}) => {
  await signIn(page, 'awa');
  await page.getByRole('tab', { name: 'Opinion' }).click();
  await page.getByPlaceholder('Entrez votre opinion ici').fill('Mon jeton est fini');
  await backend('dev/rule', { method: 'POST', path: 'api/opinions/v2/store', status: 401 });
  await backend('dev/rule', { method: 'GET', path: 'api/get-user', status: 401 }); // the app then checks its token
  await page.getByRole('button', { name: 'Publier', exact: true }).click();
  await expect(page.getByPlaceholder('Mot de passe')).toBeVisible();
  await expect(page.getByRole('alertdialog')).toBeHidden();
  await signIn(page, 'awa');
  await page.getByRole('tab', { name: 'Potes' }).click(); // this feed also has the user's own opinions
  await expect(page.getByTestId('opinions-Home').getByText('Mon jeton est fini').first()).toBeVisible({
    timeout: 40_000,
  });
});
