import { expect, signIn, test } from './fixtures';

/** What may be there already is looked for over half a minute, before it or its twin leaves. */
const SEARCHED = { timeout: 60_000 };

test('an opinion is cancelled, and published once although the answer is lost', async ({ page, backend }) => {
  const store = { method: 'POST', path: 'api/opinions/v2/store', times: 1 };
  await page.goto('/dev/Publishing');
  await backend('dev/rule', { ...store, delay: 20_000, drop: true });
  await page.getByRole('button', { name: 'Words' }).click();
  const strip = page.getByRole('progressbar', { name: 'Publication...' });
  await expect(strip).toHaveAttribute('aria-valuenow', '100');
  await page.getByRole('button', { name: 'Annuler l’envoi' }).last().click();
  await expect(strip).toBeHidden();
  const isTold = page.getByText(/n'a pas pu être publiée/);
  await expect(isTold).toBeVisible();
  await page.getByRole('button', { name: 'Annuler', exact: true }).click();
  await expect(page.getByRole('progressbar', { name: 'Vérification...' })).toBeVisible();

  await backend('dev/rule', { ...store, lose: true });
  let forms = 0;
  page.on('request', (request) => (forms += Number(request.method() === 'POST' && request.url().endsWith(store.path))));
  await page.getByRole('button', { name: 'Words' }).click();
  await expect(page.getByText('Votre opinion a été publiée.')).toBeVisible(SEARCHED);
  await expect(isTold).toBeHidden();
  expect(forms).toBe(1);
});

test('a story goes on with its picture after the app has ended, and stands there once', async ({ page, backend }) => {
  await signIn(page, 'awa');
  await page.goto('/dev/open/CreateStory');
  const rows = page.getByRole('button', { name: 'Supprimer', exact: true });
  await expect(rows).toHaveCount(2);
  await backend('dev/rule', { method: 'POST', path: 'api/story', times: 1, delay: 20_000, drop: true });
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Image', exact: true }).click();
  await (await chooser).setFiles('backend/media/photos/fig.jpg');
  await page.getByRole('button', { name: 'Publier', exact: true }).click();
  await expect(page.getByRole('progressbar', { name: 'Publication...' })).toHaveAttribute('aria-valuenow', '100');
  await page.goto('/dev/open/CreateStory');
  await expect(rows).toHaveCount(3, SEARCHED);
  await page.goto('/dev/open/CreateStory');
  await expect(rows).toHaveCount(3);
});

test('an opinion goes to three buddies, of whom one is missed, and is re-shared', async ({ page, backend }) => {
  await page.goto('/dev/Publishing');
  await page.getByRole('button', { name: 'SharedOpinion' }).click();
  await page.getByPlaceholder('Recherche', { exact: true }).fill('A');
  for (let chosen = 0; chosen < 3; chosen++) await page.getByRole('button', { name: 'Selectionner' }).first().click();
  await expect(page.getByText('Partager avec mes potes (3)')).toBeVisible();
  await backend('dev/rule', { method: 'POST', path: 'api/sendMessage', times: 1, status: 500 });
  const share = page.getByRole('button', { name: 'Partager', exact: true });
  await share.click();
  await expect(page.getByText(/^L'opinion n'a pas pu être envoyée à [^,]+$/)).toBeVisible();
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await expect(share).toBeHidden();

  await page.getByRole('button', { name: 'ModalShareOpinion' }).click();
  await share.click();
  await expect(page.getByRole('alert')).toHaveText('Dites quelque chose...');
  await page.getByPlaceholder('Dites quelque chose...').fill('À lire');
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Ajouter une photo' }).click();
  await (await chooser).setFiles('backend/media/photos/fig.jpg');
  await expect(page.getByText('1/7')).toBeVisible();
  await share.click();
  await expect(page.getByText('Votre opinion a été partagé.')).toBeVisible();
});
