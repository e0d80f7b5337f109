import type { Page } from '@playwright/test';
import type { SharedIn } from '../src/platform/sharedIn';
import { button, chooseFile, expect, signIn, tapPush, test } from './fixtures';
import { apiAs } from './apiAs';

const captionOf = (page: Page) => page.getByPlaceholder('Entrez votre opinion ici');

test('an opinion with text, media, a poll and a voice note is validated, published and edited', async ({
  page,
  app,
}) => {
  await signIn(page, 'awa');
  await page.getByRole('tab', { name: 'Opinion' }).click();
  await button(page, 'Publier').click();
  await expect(page.getByText('Vous devez ajouter une description')).toBeVisible();
  await captionOf(page).pressSequentially('Mangue ou ananas, @Ben');
  await page.getByTestId('suggestions').getByText('Ben Whitaker').click();

  await chooseFile(page, 'Ajouter une photo', 'photos/citrus.jpg');
  await chooseFile(page, 'Ajouter une vidéo', 'videos/fruit-and-coffee.mp4');
  await expect(button(page, 'Retirer le média 2/7')).toBeVisible();
  await button(page, 'Ouvrir la caméra').click();
  await button(page, 'Prendre une photo').click();
  await expect(button(page, 'Retirer le média 3/7')).toBeVisible();

  // The draft survives a visit to the user's profile.
  await page.getByRole('link', { name: /^Awa/ }).last().click();
  await page.getByRole('tab', { name: 'Opinion' }).click();

  await page.getByRole('switch', { name: 'Sondage' }).click();
  await page.getByPlaceholder('Choix 1').fill('Mangue');
  await button(page, 'Publier').click();
  await expect(page.getByPlaceholder('Choix 2')).toBeFocused();
  await page.keyboard.type('Ananas');

  await button(page, 'Enregistrer un audio').click();
  await expect(page.getByText(/^0:0[1-9]$/)).toBeVisible();
  await button(page, 'Publier').click();
  await expect(page.getByRole('alertdialog')).toContainText('Audio non approuvé');
  await button(page, 'OK').click();
  await button(page, 'Arrêter l’enregistrement').click();
  await button(page, 'Approuver l’audio').click();

  const sent = page.waitForRequest((request) => request.url().endsWith('/store') && request.method() === 'POST');
  await button(page, 'Publier').click();
  await expect(page.getByText('Votre opinion a été publiée.')).toBeVisible();
  await expect(page.getByRole('tab', { name: 'Potes' })).toHaveAttribute('aria-selected', 'true');
  await expect(page.getByTestId('opinions-Home').getByText('Mangue ou')).toBeInViewport();
  const headers = { authorization: (await (await sent).headerValue('authorization')) ?? '' };
  const latest = await page.request.get(`${app.api}/api/opinions/v2/public?orderBy=sond_publishing`, { headers });
  const rows: { sond_caption: string }[] = (await latest.json()).opinions.data; // other users publish too
  expect(rows.find(({ sond_caption }) => sond_caption.startsWith('Mangue ou'))).toMatchObject({
    sond_caption: 'Mangue ou ananas, @[Ben Whitaker](2)',
    sond_type: 'image',
    sond_filename: 'voice note',
    attachments: [{ attach_type: 'video' }, { attach_type: 'image' }],
    options: [{ opt_libelle: 'Mangue' }, { opt_libelle: 'Ananas' }],
  });

  const card = page.locator('div', { hasText: 'Mangue ou ananas', has: button(page, 'Options') }).last();
  await card.getByRole('button', { name: 'Options' }).click();
  await page.getByRole('menuitem', { name: 'Modifier' }).click();
  await expect(button(page, 'Retirer le média 3/7')).toBeVisible();
  await captionOf(page).fill('Mangue ou papaye ?');
  await button(page, 'Publier').click();
  await expect(page.getByText('Votre opinion a été mis à jour.')).toBeVisible();
  await expect(page.getByText('Mangue ou papaye ?').filter({ visible: true })).toHaveCount(1);

  await page.getByRole('tab', { name: 'Opinion' }).click();
  await expect(captionOf(page)).toHaveValue('');
});

test('a closed composer keeps its text, and text shared from another app does not replace it', async ({ page }) => {
  await signIn(page, 'awa');
  await page.getByRole('tab', { name: 'Opinion' }).click();
  await captionOf(page).fill('À finir');
  await button(page, 'Annuler').click();

  await page.evaluate(() => window.shareIn?.({ text: 'Il a dit "oui"' }));
  await page.getByText('Publier opinion').click();
  await expect(captionOf(page)).toHaveValue('Il a dit "oui"');
  await button(page, 'Annuler').click();

  await page.getByRole('tab', { name: 'Opinion' }).click();
  await expect(captionOf(page)).toHaveValue('À finir');
  await button(page, 'Annuler').click();

  // Text shared from another app stays in the composer when the user closes the sheet.
  await page.evaluate(() => window.shareIn?.({ text: 'https://a.example' }));
  await expect(page.getByText('Publier opinion')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByText('Publier opinion')).toBeHidden();
  await page.getByRole('tab', { name: 'Opinion' }).click();
  await expect(captionOf(page)).toHaveValue('https://a.example');
});

test('a draft survives a tapped push, and its text survives a restart', async ({ page, app }) => {
  await signIn(page, 'awa');
  const openComposer = () => page.getByRole('tab', { name: 'Opinion' }).click();
  await openComposer();
  await captionOf(page).fill('À finir');
  await chooseFile(page, 'Ajouter une photo', 'photos/citrus.jpg');
  await page.getByRole('switch', { name: 'Sondage' }).click();
  await page.getByPlaceholder('Choix 1').fill('Mangue');
  await button(page, 'Enregistrer un audio').click();
  await expect(page.getByText(/^0:0[1-9]$/)).toBeVisible();
  await tapPush(page, app, 'opinion/5');
  await openComposer();
  await expect(captionOf(page)).toHaveValue('À finir');
  await expect(button(page, 'Retirer le média 1/7')).toBeVisible();
  await expect(page.getByPlaceholder('Choix 1')).toHaveValue('Mangue');
  await expect(button(page, 'Approuver l’audio')).toBeEnabled();
  await tapPush(page, app, 'opinion/5');

  await page.evaluate(() => window.shareIn?.({ text: 'https://a.example' }));
  await page.getByText('Publier opinion').click();
  await expect(captionOf(page)).toHaveValue('https://a.example');
  await captionOf(page).fill('https://a.example à lire');
  await tapPush(page, app, 'opinion/5');
  await openComposer();
  await expect(captionOf(page)).toHaveValue('https://a.example à lire');
  await page.goto('/');
  await openComposer();
  await expect(captionOf(page)).toHaveValue('https://a.example à lire');
  await button(page, 'Annuler').click();
  await openComposer();
  await expect(captionOf(page)).toHaveValue('À finir');
});

test('text and pictures shared from another app are added to the open composer', async ({ page }) => {
  await signIn(page, 'awa');
  await page.getByRole('tab', { name: 'Opinion' }).click();
  await captionOf(page).fill('À lire :');
  const uri = await page.evaluate(async () => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 40, height: 30 });
    return canvas.toDataURL('image/png');
  });
  const file = { kind: 'image', uri, name: 'a.png', mimeType: 'image/png', extension: 'png' } as const;
  const share = async (item: SharedIn) => {
    await page.evaluate((shared) => window.shareIn?.(shared), item);
    await page.getByText('Publier opinion').click();
  };
  await share({ text: 'https://a.example/(b)' });
  await expect(captionOf(page)).toHaveValue('À lire : https://a.example/(b)');
  for (const place of [1, 2]) {
    await share({ file });
    await expect(button(page, `Retirer le média ${place}/7`)).toBeVisible();
  }
  await page.getByRole('link', { name: /^Awa/ }).last().click();
  await expect(page.getByRole('tab', { name: 'Opinion' })).toBeVisible();
  await share({ text: 'https://b.example' });
  await expect(captionOf(page).last()).toHaveValue('https://b.example');
});

test('the text of a refused opinion returns to the open composer, and disappears when it is sent again', async ({
  page,
  backend,
}) => {
  await signIn(page, 'awa');
  await backend('dev/rule', { method: 'POST', path: 'api/opinions/v2/store', status: 422, delay: 2000 });
  await page.getByRole('tab', { name: 'Opinion' }).click();
  await captionOf(page).fill('Refusée');
  await button(page, 'Publier').click();
  await page.getByRole('tab', { name: 'Opinion' }).click();
  await expect(captionOf(page)).toHaveValue('Refusée');
  await button(page, 'Réessayez').click();
  await expect(page.getByText('Votre opinion a été publiée.')).toBeVisible();
  await expect(captionOf(page)).toHaveValue('');
});

test('a draft for an agora stays separate from the draft of the tab, also after a refusal and a restart', async ({
  page,
  app,
  backend,
}) => {
  const ago_id = 302; // neither the first nor the last of the list
  const openInAgora = async () => {
    await page.goto(`/agora/${ago_id}`);
    await button(page, "Publier dans l'Agora Cuisine du dimanche").click();
  };
  const radio = (name: string) => page.getByRole('radio', { name, exact: true });
  await signIn(page, 'awa');
  await openInAgora();
  await expect(radio('Agora')).toBeChecked();
  await captionOf(page).fill('Levain');
  await page.goBack();
  await page.getByRole('tab', { name: 'Opinion' }).click();
  await expect(captionOf(page)).toHaveValue('');
  await expect(radio('Publique')).toBeChecked();
  await radio('Potes').click();
  await captionOf(page).fill('Entre nous');

  await openInAgora();
  await expect(captionOf(page)).toHaveValue('Levain');
  await backend('dev/rule', { method: 'POST', path: 'api/opinions/v2/store', status: 422, times: 1 });
  await button(page, 'Publier').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Annuler' }).click();
  await openInAgora();
  await expect(captionOf(page)).toHaveValue('Levain');
  await button(page, 'Publier').click();
  await expect(page.getByText('Votre opinion a été publiée.')).toBeVisible();
  const awa = await apiAs('awa', app.api);
  const { opinions } = await awa('GET', `api/agoras/v2/opinions/${ago_id}?page=1`);
  expect(opinions.data[0]).toMatchObject({ sond_caption: 'Levain', sond_group: ago_id });

  await page.getByRole('tab', { name: 'Opinion' }).click();
  await expect(captionOf(page)).toHaveValue('Entre nous');
  await expect(radio('Potes')).toBeChecked();
});
