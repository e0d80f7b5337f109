import { addAccount, openSettings } from './accounts';
import { button, closeAlert, expect, holdRequests, signIn, test } from './fixtures';
import { apiAs } from './apiAs';

test('unfinished messages, payments and uploads stay with their account when the user switches accounts', async ({
  page,
  app,
}) => {
  test.slow(); // three sessions
  await page.route(/(v2\/sendMessage|opinions\/v2\/store)$/, () => {}); // these requests get no answer
  const release = await holdRequests(page, /TransfertMoney$/);

  await signIn(page, 'awa');
  await openSettings(page, 'Awa Koné');
  await addAccount(page, 'ben');

  await page.goto('/one-to-one/3');
  await page.getByRole('textbox', { name: 'Message' }).fill('#message');
  await button(page, 'Envoyer').click();
  await expect(page.getByTestId('message').filter({ hasText: '#message' })).toBeVisible();

  await page.goto('/dev/open/ProfileBalance');
  await button(page, 'Recharger').click();
  await page.getByRole('radio', { name: /^400 coins/ }).click();
  await button(page, 'Kessamo').click();
  await page.getByPlaceholder('Mobile money number').last().fill('0701020305');
  await button(page, 'Continuer').click();
  await expect(page.getByText('Transaction en cours...')).toBeVisible();

  await page.getByRole('tab', { name: 'Opinion' }).click();
  await page.getByPlaceholder('Entrez votre opinion ici').fill('#opinion');
  await button(page, 'Publier').click();
  await expect(page.getByRole('progressbar', { name: 'Publication...' })).toBeVisible();

  await openSettings(page, 'Awa Koné');
  const token = await page.evaluate(() => localStorage.getItem('secure:token'));
  const requestsOfAwa: string[] = [];
  await page.getByRole('button', { name: 'Se connecter à Ben Whitaker' }).click();
  // No warning shows, since nothing is lost.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('secure:token'))).not.toBe(token);
  page.on('request', (request) => {
    const sent = `${request.headers().authorization} ${request.postData()}`;
    if (sent.includes(token!) || sent.includes('#')) requestsOfAwa.push(request.url());
  });
  await openSettings(page, 'Ben Whitaker');
  const charged = page.waitForResponse(/TransfertMoney$/);
  release();
  await charged;
  await expect(page.getByRole('progressbar', { name: 'Publication...' })).toHaveCount(0);
  const storedForBen = await page.evaluate(() =>
    JSON.stringify(Object.entries(localStorage).filter(([key]) => !/^(secure:|aside)/.test(key))),
  );
  expect(storedForBen).not.toMatch(/#message|#opinion|KESSAMO_TRANSACTION|access_token|user_token/);
  expect(requestsOfAwa).toEqual([]);

  await button(page, 'Déconnexion').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Déconnexion' }).click();
  await expect(page.getByPlaceholder('Mot de passe')).toBeVisible();
  await page.unrouteAll();
  await signIn(page, 'awa');
  await closeAlert(page, 'Compte rechargé avec succès');
  await page.goto('/one-to-one/3');
  const awa = await apiAs('awa', app.api);
  const arrived = async () =>
    JSON.stringify((await awa('GET', 'api/one/3?paginate&page=1')).messages.data).match(/#message/g);
  // The message may have arrived before the switch, so the app searches for it for half a minute.
  await expect.poll(arrived, { timeout: 60_000 }).toEqual(['#message']);
});
