import type { Page } from '@playwright/test';
import { closeAlert, expect, holdRequests, test, topButton } from './fixtures';

const shown = (page: Page, words: string) => page.getByText(words).filter({ visible: true }).last();

async function choose(page: Page, method: string) {
  await topButton(page, 'Recharger').click();
  await page.getByRole('radio', { name: /^400 coins/ }).click();
  await topButton(page, method).click();
}

/** The last digit of the phone number decides the outcome. With 5, the first check finds the payment unconfirmed. */
async function payFrom(page: Page, method: string, number: string) {
  await choose(page, method);
  await page.getByPlaceholder('Mobile money number').last().fill(number);
  await topButton(page, 'Continuer').click();
}

const countCharges = async (api: string) => (await (await fetch(`${api}/dev/payments`)).json()).payments.length;

const balanceAfterTopUp = '20400 coins'; // 20000 before

test.beforeEach(({ page }) => page.goto('/dev/open/ProfileBalance'));

test('MTN: a payment that is not credited yet shows a warning, and is credited at the next start', async ({
  page,
  backend,
  app,
}) => {
  test.slow(); // three starts
  await payFrom(page, 'MTN MoMo', '0501020305');
  await topButton(page, 'Confirmer le dépôt').click();
  await closeAlert(page, 'Paiement en attente de confirmation.');
  // Crediting the payment fails, also when the wallet opens next and tries again.
  await backend('dev/rule', { method: 'POST', path: 'api/confirm_mobile_money_transaction', times: 8, status: 500 });
  await topButton(page, 'Confirmer le dépôt').click();
  await closeAlert(page, 'Ne payez pas une seconde fois.');
  await expect(shown(page, 'Paiement reçu, pas encore crédité')).toBeVisible();

  await page.goto('/');
  await closeAlert(page, 'Compte rechargé avec succès');
  await page.goto('/dev/open/ProfileBalance');
  await expect(shown(page, balanceAfterTopUp)).toBeVisible();
  expect(await countCharges(app.api)).toBe(1);
});

test('Orange: a second press checks the same payment, which succeeds although the balance fails to load', async ({
  page,
  backend,
  app,
}) => {
  await payFrom(page, 'Orange Money', '0701020305');
  await page.getByPlaceholder('OTP').fill('1234');
  await topButton(page, 'Confirmer le dépôt').click();
  await closeAlert(page, 'Paiement en attente de confirmation.');
  await backend('dev/rule', { method: 'GET', path: 'api/transactions', times: 99, status: 500 });
  await topButton(page, 'Confirmer le dépôt').click();
  await closeAlert(page, 'Compte rechargé avec succès');
  await expect(shown(page, 'Le chargement a échoué.')).toBeVisible();
  expect(await countCharges(app.api)).toBe(1);

  await expect(page.getByPlaceholder('Mobile money number')).toHaveCount(0); // the payment form has closed
});

test('a card payment on an external page shows in the wallet when the user returns', async ({ page, context, app }) => {
  await choose(page, 'Visa');
  await expect(shown(page, '629 XOF')).toBeVisible();
  const opening = context.waitForEvent('page');
  await topButton(page, /^Acheter$/).dblclick(); // pays only once
  await expect((await opening).getByRole('heading', { name: 'Paiement accepté' })).toBeVisible();
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))); // the user returns
  await expect(shown(page, balanceAfterTopUp)).toBeVisible();
  expect(await countCharges(app.api)).toBe(1);

  await page.getByRole('button', { name: 'Achat de coins' }).first().click();
  await expect(shown(page, '1.04$')).toBeVisible(); // with the fees
});

test('the wallet closes when the server refuses its history', async ({ page, backend }) => {
  await page.getByRole('button', { name: 'Achat de coins' }).first().click();
  await backend('dev/rule', { method: 'GET', path: 'api/transactions', status: 503 });
  await topButton(page, 'Retour').click();
  await closeAlert(page, 'Ce service est momentanément indisponible.');
  await expect(page.getByRole('button', { name: 'Recharger' })).toBeHidden();
});

test('a payment form that the user has left closes when the payment succeeds', async ({ page, app }) => {
  const release = await holdRequests(page, /TransfertMoney$/);
  await payFrom(page, 'Kessamo', '0701020301');
  await shown(page, 'Transaction en cours...').waitFor();
  await topButton(page, 'Retour').click();
  await expect(topButton(page, 'Continuer')).toBeVisible();
  release();
  await closeAlert(page, 'Compte rechargé avec succès');
  await expect(shown(page, balanceAfterTopUp)).toBeVisible();
  await expect(page.getByPlaceholder('Mobile money number')).toHaveCount(0);
  expect(await countCharges(app.api)).toBe(1);
});
