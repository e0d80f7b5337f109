import type { Page } from '@playwright/test';
import { closeAlert, expect, signIn, test, topButton } from './fixtures';

async function pick(page: Page, photo: string) {
  const chooser = page.waitForEvent('filechooser');
  await topButton(page, 'Sélectionner une image').click();
  await (await chooser).setFiles(`backend/media/photos/${photo}.jpg`);
  await expect(page.getByRole('dialog').locator('img[src^="blob:"]')).toBeVisible();
}

test('a new profile picture shows everywhere after two failures, and is published once', async ({ page, backend }) => {
  const path = 'api/users/profile-image';
  await signIn(page, 'awa');
  await page.goto('/profile/awa');
  const picture = topButton(page, 'Photo de profil, nouveau status').locator('img');
  const before = await picture.getAttribute('src');

  await topButton(page, 'Modifier la photo de profil').click();
  await pick(page, 'owl');
  await page.getByRole('switch', { name: 'Publier' }).click();
  await topButton(page, 'Enregistrer').click();
  await expect(page.getByRole('alert')).toContainText('Ce champ est obligatoire');
  await page.getByRole('textbox').last().fill('Chouette, non ?');

  await backend('dev/rule', { method: 'POST', path, status: 500, times: 1 });
  await topButton(page, 'Enregistrer').click();
  await closeAlert(page, 'Aucune connexion internet');
  for (const refusal of [{ body: { success: false } }, { status: 422 }]) {
    await backend('dev/rule', { method: 'POST', path, times: 1, ...refusal });
    await topButton(page, 'Enregistrer').click();
    await closeAlert(page, 'Nous avons rencontré problème');
  }

  await backend('dev/rule', { method: 'POST', path, delay: 6000, times: 1 });
  await topButton(page, 'Enregistrer').dblclick();
  await expect(topButton(page, '100% progression...')).toBeVisible();
  // The upload continues after the dialog closes. The dialog opens again without the picture.
  await topButton(page, 'Fermer').click();
  await topButton(page, 'Modifier la photo de profil').click();
  await expect(page.getByRole('dialog').locator('img[src^="blob:"]')).toBeHidden();
  await expect(picture).not.toHaveAttribute('src', before!, { timeout: 20_000 });
  await expect(topButton(page, 'Enregistrer')).toBeVisible();
  await topButton(page, 'Fermer').click();
  await expect(page.getByText('Chouette, non ?')).toHaveCount(1);

  const after = await picture.getAttribute('src');
  await page.getByRole('tab', { name: 'Publique' }).click();
  await expect(topButton(page, /^Mon profil/).locator('img')).toHaveAttribute('src', after!);
});

test('a user changes the cover, and only a valid QR code opens a profile', async ({ page }) => {
  await signIn(page, 'awa');
  await page.goto('/profile/awa');
  const cover = topButton(page, 'Photo de couverture').locator('img');
  const before = await cover.getAttribute('src');
  await topButton(page, 'Modifier la photo de couverture').click();
  await pick(page, 'fig');
  await topButton(page, 'Enregistrer').click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(cover).not.toHaveAttribute('src', before!);

  await topButton(page, 'Code QR').click();
  await topButton(page, 'Scanner QR code').click();
  const code = page.getByPlaceholder('QR');
  const link = new URL('/outside/web/profiles/user/ben', new URL(before!).origin).href;
  const ben = { user_id: 2, user_surname: 'Ben', user_name: 'Whitaker', user_username: 'ben', link };
  for (const text of [link, JSON.stringify({ ...ben, user_id: '2' }), JSON.stringify(ben)]) {
    await expect(code).toBeVisible();
    await code.fill(text);
    await code.press('Enter');
  }
  await expect(page.getByText('@ben').first()).toBeVisible();
  await expect(code).toBeHidden();
});
