import { openSettings } from './accounts';
import { button, expect, signIn, test } from './fixtures';

function fillPhone() {
  Storage.prototype.setItem = () => {
    throw new DOMException('There is no room.', 'QuotaExceededError');
  };
}

for (const since of ['the start', 'the sign-in'])
  test(`a user can sign in, chat, publish and sign out on a phone whose storage is full since ${since}`, async ({
    page,
  }) => {
    const faults: string[] = [];
    page.on('pageerror', ({ message }) => faults.push(message));
    if (since === 'the start') await page.addInitScript(fillPhone);
    await signIn(page, 'awa');
    if (since === 'the sign-in') await page.evaluate(fillPhone);

    await page.getByRole('tab', { name: 'One-to-one' }).click();
    await page.getByRole('link', { name: /^Mariam/ }).click();
    await page.getByRole('textbox', { name: 'Message' }).fill('Sans place');
    const accepted = page.waitForResponse(/v2\/sendMessage$/);
    await button(page, 'Envoyer').click();
    await accepted;
    await expect(page.getByTestId('message').filter({ hasText: 'Sans place' })).toHaveCount(1);
    await button(page, 'Retour').click();

    await page.getByRole('tab', { name: 'Opinion' }).click();
    await page.getByPlaceholder('Entrez votre opinion ici').fill('Tout est plein');
    await button(page, 'Publier').click();
    await expect(page.getByText('Votre opinion a été publiée.')).toBeVisible();
    const card = page
      .getByTestId(/^opinion-\d+$/)
      .filter({ visible: true, hasText: 'Tout est plein' })
      .first();
    await card.getByRole('button', { name: 'Ecrivez ici' }).click();
    await page.getByRole('textbox').and(page.locator(':focus')).fill('Vraiment');
    await button(page, 'Envoyer').click();
    await expect(card.getByRole('button', { name: 'Commentaires, 1' })).toBeVisible();

    await openSettings(page, 'Awa Koné');
    await button(page, 'Déconnexion').click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'Déconnexion' }).click();
    await expect(page.getByPlaceholder('Mot de passe')).toBeVisible();
    await page.reload();
    await expect(page.getByPlaceholder('Mot de passe')).toBeVisible();
    expect(faults).toEqual([]);
  });

test('messages written offline arrive once, although the storage is full from then on', async ({ page }) => {
  test.slow();
  const delivered: string[] = [];
  page.on('response', (response) => {
    const request = response.request();
    if (request.method() !== 'POST' || !/v2\/sendMessage|api\/opinions/.test(request.url())) return;
    const [name] = /(Mot|Avis) \d/.exec(request.postData() ?? '') ?? [];
    if (name) delivered.push(name);
  });
  const messages = ['Mot 1', 'Mot 2', 'Mot 3', 'Mot 4'];
  const published = ['Avis 1', ...messages];
  await signIn(page, 'awa');
  await page.getByRole('tab', { name: 'One-to-one' }).click();
  await page.getByRole('link', { name: /^Mariam/ }).click();
  await expect(page.getByTestId('message').first()).toBeVisible();

  await page.context().setOffline(true);
  for (const text of messages) {
    await page.getByRole('textbox', { name: 'Message' }).fill(text);
    await button(page, 'Envoyer').click();
  }
  await button(page, 'Retour').click();
  await page.getByRole('tab', { name: 'Opinion' }).click();
  await page.getByPlaceholder('Entrez votre opinion ici').fill('Avis 1');
  await button(page, 'Publier').click();
  await button(page, 'Réessayez').click({ trial: true });
  await page.evaluate(fillPhone);
  await page.addInitScript(fillPhone);
  await page.context().setOffline(false);
  await button(page, 'Réessayez').click();
  await expect.poll(() => delivered.toSorted(), { timeout: 60_000 }).toEqual(published);
  for (let start = 2; start <= 3; start++) {
    await page.reload();
    await page.waitForTimeout(10_000);
    expect(delivered.toSorted()).toEqual(published);
  }
});
