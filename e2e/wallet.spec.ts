import type { Page } from '@playwright/test';
import { expect, test } from './fixtures';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last();
const shown = (page: Page, words: string) => page.getByText(words).filter({ visible: true }).last();

async function told(page: Page, words: string) {
  await expect(shown(page, words)).toBeVisible({ timeout: 20_000 });
  await button(page, /^OK$/).click();
}

async function choose(page: Page, method: string) {
  await button(page, 'Recharger').click();
  await page.getByRole('radio', { name: /^400 coins/ }).click();
  await button(page, method).click();
}

async function payFrom(page: Page, method: string, number: string) {
  await choose(page, method);
  await page.getByPlaceholder('Mobile money number').last().fill(number);
  await button(page, 'Continuer').click();
}

const charges = async (api: string) => (await (await fetch(`${api}/dev/payments`)).json()).payments.length;

test.beforeEach(({ page }) => page.goto('/dev/open/ProfileBalance'));

test('MTN: a payment that is not credited says so, and is credited at the next start', async ({
  page,
  backend,
  app,
}) => {
  test.slow(); // three starts
  await payFrom(page, 'MTN MoMo', '0501020305');
  await button(page, 'Confirmer le dépôt').click();
  await told(page, 'Paiement en attente de confirmation.');
  // The wallet, which opens then, tries again.
  await backend('dev/rule', { method: 'POST', path: 'api/confirm_mobile_money_transaction', times: 8, status: 500 });
  await button(page, 'Confirmer le dépôt').click();
  await told(page, 'Ne payez pas une seconde fois.');
  await expect(shown(page, 'Paiement reçu, pas encore crédité')).toBeVisible();

  await page.goto('/');
  await told(page, 'Compte rechargé avec succès');
  await page.goto('/dev/open/ProfileBalance');
  await expect(shown(page, '20400 coins')).toBeVisible();
  expect(await charges(app.api)).toBe(1);
});

test('Orange asks after the same payment, and stays a success without a balance', async ({ page, backend, app }) => {
  await payFrom(page, 'Orange Money', '0701020305');
  await page.getByPlaceholder('OTP').fill('1234');
  await button(page, 'Confirmer le dépôt').click();
  await expect(button(page, /^OK$/)).toBeVisible();
  await told(page, 'Paiement en attente de confirmation.');
  await backend('dev/rule', { method: 'GET', path: 'api/transactions', times: 99, status: 500 });
  await button(page, 'Confirmer le dépôt').click();
  await told(page, 'Compte rechargé avec succès');
  await expect(shown(page, 'Le chargement a échoué.')).toBeVisible();
  expect(await charges(app.api)).toBe(1);

  await expect(page.getByPlaceholder('Mobile money number')).toHaveCount(0); // nothing beneath pays again
});

test('a card is paid on its page, and the wallet shows it on the way back', async ({ page, context, app }) => {
  await choose(page, 'Visa');
  await expect(shown(page, '629 XOF')).toBeVisible();
  const opening = context.waitForEvent('page');
  await button(page, /^Acheter$/).dblclick();
  await expect((await opening).getByRole('heading', { name: 'Paiement accepté' })).toBeVisible();
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(shown(page, '20400 coins')).toBeVisible();
  expect(await charges(app.api)).toBe(1);

  await page.getByRole('button', { name: 'Achat de coins' }).first().click();
  await expect(shown(page, '1.04$')).toBeVisible();
});

test('a history that is refused closes the wallet', async ({ page, backend }) => {
  await page.getByRole('button', { name: 'Achat de coins' }).first().click();
  await backend('dev/rule', { method: 'GET', path: 'api/transactions', status: 503 });
  await button(page, 'Retour').click();
  await told(page, 'Ce service est momentanément indisponible.');
  await expect(page.getByRole('button', { name: 'Recharger' })).toBeHidden();
});

test('a payment that is left while it runs takes its form away when it is paid', async ({ page, app }) => {
  let answer = () => {};
  const isLeft = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/TransfertMoney$/, (route) => isLeft.then(() => route.continue()));
  await payFrom(page, 'Kessamo', '0701020301');
  await shown(page, 'Transaction en cours...').waitFor();
  await button(page, 'Retour').click();
  await expect(button(page, 'Continuer')).toBeVisible();
  answer();
  await told(page, 'Compte rechargé avec succès');
  await expect(shown(page, '20400 coins')).toBeVisible();
  await expect(page.getByPlaceholder('Mobile money number')).toHaveCount(0);
  expect(await charges(app.api)).toBe(1);
});
