import { chooseFile, expect, recordRequests, signIn, test } from './fixtures';

/** After a lost answer the app searches for the item for half a minute before it sends an identical one. */
const AFTER_SEARCH = { timeout: 60_000 };

test('an opinion is cancelled, and an identical one is published once although the answer is lost', async ({
  page,
  backend,
}) => {
  const store = { method: 'POST', path: 'api/opinions/v2/store', times: 1 };
  await page.goto('/dev/Publishing');
  const publishText = page.getByRole('button', { name: 'Words' });
  await backend('dev/rule', { ...store, delay: 20_000, drop: true });
  await publishText.click();
  const strip = page.getByRole('progressbar', { name: 'Publication...' });
  await expect(strip).toHaveAttribute('aria-valuenow', '100');
  await page.getByRole('button', { name: 'Annuler l’envoi' }).last().click(); // the first one is in a sample
  await expect(strip).toBeHidden();
  const failure = page.getByText(/peut-être déjà arrivé/);
  await expect(failure).toBeVisible();
  await page.getByRole('button', { name: 'Annuler', exact: true }).click();
  // The request may have arrived, so the app searches for the opinion.
  await expect(page.getByRole('progressbar', { name: 'Vérification...' })).toBeVisible();

  await backend('dev/rule', { ...store, lose: true });
  const publications = recordRequests(page, store.path);
  await publishText.click();
  await expect(page.getByText('Votre opinion a été publiée.')).toBeVisible(AFTER_SEARCH);
  await expect(failure).toBeHidden();
  expect(publications).toHaveLength(1);
});

test('a story with a picture is published once after a restart of the app', async ({ page, backend }) => {
  await signIn(page, 'awa');
  await page.goto('/dev/open/CreateStory');
  const rows = page.getByRole('button', { name: 'Supprimer', exact: true });
  await expect(rows).toHaveCount(2);
  await backend('dev/rule', { method: 'POST', path: 'api/story', times: 1, delay: 20_000, drop: true });
  await chooseFile(page, 'Image', 'photos/fig.jpg');
  await page.getByRole('button', { name: 'Publier', exact: true }).click();
  await expect(page.getByRole('progressbar', { name: 'Publication...' })).toHaveAttribute('aria-valuenow', '100');
  await page.goto('/dev/open/CreateStory'); // restarts the app, which sends the story again
  await expect(rows).toHaveCount(3, AFTER_SEARCH);
  await page.goto('/dev/open/CreateStory'); // another restart sends nothing
  await expect(rows).toHaveCount(3);
});

test('an opinion is sent to three buddies, the failed one is named, and the opinion is re-shared', async ({
  page,
  backend,
}) => {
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
  await chooseFile(page, 'Ajouter une photo', 'photos/fig.jpg');
  await expect(page.getByText('1/7')).toBeVisible();
  await share.click();
  await expect(page.getByText('Votre opinion a été partagé.')).toBeVisible();
});
