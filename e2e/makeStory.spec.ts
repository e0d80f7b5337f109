import { button, chooseFile, expect, test } from './fixtures';

test('stories of each kind are published, one is cancelled and one refused', async ({ page, backend }) => {
  const rows = button(page, 'Supprimer');
  const post = { method: 'POST', path: 'api/story', times: 1 };
  await page.goto('/dev/open/CreateStory');
  await expect(rows).toHaveCount(2);

  await button(page, 'Texte').click();
  await expect(button(page, 'Publier')).toBeDisabled();
  await page.getByPlaceholder('Écrivez votre status...').fill('Un mot');
  await page.getByRole('radio', { name: 'Corail' }).click();
  await button(page, 'Confidentialité : Publique').click();
  await page.getByRole('radio', { name: /^Privée/ }).click();
  await page.getByRole('radio', { name: /^Privée/ }).click();
  await page.keyboard.press('Escape');
  await expect(button(page, 'Confidentialité : Privée')).toBeVisible();
  const form = page.waitForRequest((request) => request.method() === 'POST' && request.url().endsWith(post.path));
  await button(page, 'Publier').click();
  expect((await form).postData()).toMatch(/Un mot[^]*#FF5733[^]*PRIVATE/);
  await expect(rows).toHaveCount(3);

  // A story can't be published while its voice note is being recorded.
  await button(page, 'Texte').click();
  await page.getByPlaceholder('Écrivez votre status...').fill('Écoutez');
  await button(page, 'Enregistrer un audio').click();
  await expect(page.getByText(/^0:0[1-9]$/)).toBeVisible();
  await expect(button(page, 'Publier')).toBeDisabled();
  await button(page, 'Arrêter').click();
  await button(page, 'Écouter').click();
  await button(page, 'Publier').click();
  await expect(rows).toHaveCount(4);

  await backend('dev/rule', { ...post, delay: 20_000, drop: true });
  await chooseFile(page, 'Video', 'videos/park-morning.mp4');
  await page.getByPlaceholder('Entrez votre story...').fill('Au parc');
  await button(page, 'Publier').click();
  await expect(page.getByText('Publication... (Au parc)')).toBeVisible();
  await button(page, 'Annuler l’envoi').click();
  await expect(page.getByText('Publication... (Au parc)')).toBeHidden();
  await button(page, 'Annuler').click();

  await backend('dev/rule', { ...post, status: 200, body: { success: false } });
  await chooseFile(page, 'Image', 'photos/fig.jpg');
  const caption = page.getByPlaceholder('Entrez votre story...');
  await caption.fill('Une figue');
  await page.evaluate(() => window.shareIn?.({ text: 'Autre chose' })); // opens the composer of opinions, then returns
  await page.getByText('Publier opinion').click();
  await button(page, 'Annuler').click();
  await expect(caption).toHaveValue('Une figue');
  await button(page, 'Publier').click();
  await button(page, 'Réessayez').click();
  await expect(rows).toHaveCount(5);

  const deletion = { method: 'DELETE', path: 'api/story/{story_id}', times: 1 };
  await backend('dev/rule', { ...deletion, status: 500 });
  await backend('dev/rule', { ...deletion, lose: true });
  for (const remaining of [5, 4]) {
    await rows.last().click();
    await button(page, 'OK').click();
    if (remaining === 5) await button(page, 'OK').click(); // closes the error message
    await expect(rows).toHaveCount(remaining);
  }
});

test('a video chosen late opens only after the current story is closed', async ({ page }) => {
  await page.goto('/dev/open/CreateStory');
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Video').click();
  const library = await chooser;
  await button(page, 'Texte').click();
  await button(page, 'Enregistrer un audio').click();
  await expect(page.getByText(/^0:0[1-9]$/)).toBeVisible();
  await library.setFiles('backend/media/videos/park-morning.mp4');
  await button(page, 'Arrêter').click();
  await expect(button(page, 'Écouter')).toBeVisible();
  await button(page, 'Fermer').click();
  await expect(page.getByPlaceholder('Entrez votre story...')).toBeVisible();
  await button(page, 'Fermer').click();
  await button(page, 'Texte').click();
  await expect(button(page, 'Écouter')).toBeVisible();
});

test('a new photo and its caption are kept behind the camera until the user discards them', async ({ page }) => {
  const caption = page.getByPlaceholder('Entrez votre story...');
  await page.goto('/dev/open/CreateStory');
  await button(page, 'Caméra').click();
  await button(page, 'Prendre une photo').click();
  await caption.fill('Au parc');
  await page.keyboard.press('Escape');
  await expect(caption).toBeHidden();
  await chooseFile(page, 'Image', 'photos/fig.jpg');
  await expect(caption).toHaveValue('');
  await page.keyboard.press('Escape');
  await button(page, 'Caméra').click();
  await expect(caption).toHaveValue('Au parc');
  await button(page, 'Fermer').click();
  await button(page, 'Caméra').click();
  await expect(button(page, 'Prendre une photo')).toBeVisible();
});
