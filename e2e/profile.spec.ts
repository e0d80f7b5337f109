import type { Page } from '@playwright/test';
import { button, expect, holdRequests, signIn, test } from './fixtures';
import { apiAs } from './apiAs';

const [AWA, CHLOE, FAY, GUS, HAL, IVY] = [1, 3, 6, 7, 8, 9] as const;
const card = (page: Page, name: RegExp) => page.getByRole('button', { name });
const openProfile = (page: Page, username: string) => page.goto(`/profiles/user/${username}`);

test('a buddy request that the server fails to accept can be accepted again', async ({ page, backend }) => {
  await signIn(page, 'awa');
  await openProfile(page, 'dan');
  const release = await holdRequests(page, '**/approve-request-buddy');
  await backend('dev/rule', { method: 'POST', path: 'api/profile/approve-request-buddy', times: 1, status: 500 });
  await button(page, 'Accepter').click();
  await expect(button(page, 'Tu es pote')).toBeVisible(); // the optimistic update
  release();
  await button(page, 'OK').click(); // closes the alert about the failure
  await button(page, 'Accepter').dblclick(); // the second press must not end the new relation
  await expect(button(page, 'Tu es pote')).toBeEnabled();
  await expect(card(page, /^Réseau, 1 Pote,/)).toBeVisible();
});

test('a buddy request that did not arrive can be sent again, and its acceptance is shown', async ({ page, app }) => {
  await signIn(page, 'awa');
  await openProfile(page, 'fay');
  await page.route('**/api/profile/v2/request-buddy', (route) => route.abort());
  await button(page, 'Devenir pote').click();
  const askAgain = page.getByText("S'il vous plaît, renvoyez votre demande de pote à Fay Diagne.");
  await expect(askAgain).toBeVisible({ timeout: 40_000 }); // the app first checks whether the request has arrived
  await button(page, 'OK').click();
  await page.unroute('**/api/profile/v2/request-buddy');
  await button(page, 'Devenir pote').click();
  await expect(button(page, 'Annuler')).toBeEnabled();

  // Fay accepts while another screen covers her profile.
  await card(page, /^Réseau, 0 Pote,/).click();
  const fay = await apiAs('fay', app.api);
  await fay('POST', 'api/profile/approve-request-buddy', { user_id: AWA });
  await button(page, 'Retour').last().click();
  await expect(button(page, 'Tu es pote')).toBeVisible();
  await expect(card(page, /^Réseau, 1 Pote,/)).toBeVisible();
});

test('after a block the audience opens, and "back" leads to the public tab instead of the profile', async ({
  page,
  app,
}) => {
  await signIn(page, 'awa');
  await openProfile(page, 'fay');
  await button(page, 'Options').first().click();
  await page.getByRole('menuitem', { name: 'Bloquer Fay Diagne' }).click();
  await button(page, 'Confirmer').click();
  await expect(page.getByRole('link', { name: /^En attente/ })).toBeVisible();
  await page.keyboard.press('Escape'); // Android's back button
  await expect(page.getByRole('tab', { name: 'Récentes' })).toBeVisible();
  const awa = await apiAs('awa', app.api);
  const blocked = JSON.stringify(await awa('GET', `api/user/audience/blocked/${AWA}`));
  expect(blocked).toContain(`"user_id":${FAY}`);
});

test('a profile that may not be shown says why, and one that fails loads at the second try', async ({
  page,
  backend,
}) => {
  await signIn(page, 'awa');
  for (const [user_id, words] of [
    [GUS, 'Cet utilisateur vous a bloqué.'],
    [HAL, 'Compte suspendu.'],
    [IVY, 'Compte désactivé.'],
  ] as const) {
    // The app looks the username up, and finds this user.
    const found = { success: true, user_profile_info: [{ user_id }] };
    await page.route('**/api/profile/user-profile-info/*', (route) => route.fulfill({ json: found }), { times: 1 });
    await openProfile(page, 'somebody');
    await expect(page.getByRole('heading', { name: words })).toBeVisible();
  }
  await backend('dev/rule', { method: 'GET', path: `api/profile/user-profile-details/${FAY}`, status: 400 });
  await openProfile(page, 'fay');
  await button(page, 'Réessayez').click();
  await expect(page.getByText('@fay', { exact: true }).first()).toBeVisible();
});

test('a user whose own profile fails to load can open the settings, and a user without a name has to enter one', async ({
  page,
  app,
}) => {
  const awa = await apiAs('awa', app.api);
  await awa('PUT', `api/profiles/${AWA}`, { user_surname: '', user_name: '' });
  const details = `**/api/profile/user-profile-details/${AWA}`;
  await page.route(details, (route) => route.fulfill({ status: 400, json: {} }));
  await signIn(page, 'awa');
  await openProfile(page, 'awa');
  await expect(page.getByText('Oops!')).toBeVisible();
  await button(page, 'Paramètres').click();
  await expect(button(page, 'Déconnexion')).toBeVisible();

  await page.unroute(details);
  await button(page, 'Retour').click(); // the profile loads again
  await button(page, 'Éditer').click();
  await button(page, 'Enregistrer').click();
  await page.keyboard.type('Awa'); // the missing field has the focus
  await button(page, 'Enregistrer').click();
  await expect(page.getByRole('heading', { name: 'Awa', exact: true })).toBeVisible();
});

test('a gift unlocks the conversation as soon as there are coins for it, and only once', async ({
  page,
  app,
  backend,
}) => {
  // Chloé opens Ben's profile. She has one coin too few.
  await page.goto('/dev/open/Profil?as=chloe');
  await button(page, 'One-to-One').click();
  await button(page, 'Acheter des coins').click();

  const awa = await apiAs('awa', app.api);
  const gifts = await awa('GET', 'api/types_recompenses');
  const oneCoin = gifts.find(({ type_recom_value }: { type_recom_value: number }) => type_recom_value === 1);
  await awa('POST', 'api/recompenses', { recom_user_id: CHLOE, recom_type_id: oneCoin.type_recom_id, recom_text: '' });
  await button(page, 'Retour').last().click();

  // The first try fails.
  await backend('dev/rule', { method: 'POST', path: 'api/recompenses', times: 1, status: 500 });
  for (const message of [
    "Une erreur s'est produite, réessayez",
    'Vous avez offert un gifts Royalty à  Ben Whitaker.',
  ]) {
    await button(page, 'One-to-One').click();
    await button(page, 'Débloquer').click();
    await expect(page.getByText(message)).toBeVisible();
    await button(page, 'OK').click();
  }
  await expect(page.getByPlaceholder('Message...')).toBeVisible();

  // Now the button opens the conversation without another gift.
  await button(page, 'Retour').last().click();
  await expect(page.getByPlaceholder('Message...')).toBeHidden();
  await button(page, 'One-to-One').click();
  await expect(page.getByPlaceholder('Message...')).toBeVisible();

  const pushesToBen = await fetch(`${app.api}/outside/push?to=${encodeURIComponent('ExponentPushToken[ben]')}`);
  expect(await pushesToBen.text()).toContain(`/one-to-one/${CHLOE}"`);
});

test('the pinned opinion comes first, and shows a new like and its unpinning', async ({ page }) => {
  await signIn(page, 'awa');
  await openProfile(page, 'awa');
  await expect(page.getByText('Opinion épinglée')).toBeVisible();
  const list = page.getByTestId('opinions-Profil');
  const first = list.getByTestId(/^opinion-/).first();
  const thumb = first.getByRole('button', { name: /^J'aime, \d+/ });
  const before = Number(/\d+/.exec((await thumb.getAttribute('aria-label'))!)![0]);
  await thumb.click();
  await expect(thumb).toHaveAccessibleName(new RegExp(`, ${before + 1}\\b`));

  const pinned = await first.getAttribute('data-testid');
  await first.getByRole('button', { name: 'Options' }).click();
  await page.getByRole('menuitem', { name: 'Désépingler du profil' }).click();
  await expect(page.getByText('Opinion épinglée')).toBeHidden();
  await expect(list.getByTestId(/^opinion-/).first()).not.toHaveAttribute('data-testid', pinned!);
});
