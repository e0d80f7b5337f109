import { expect, test } from './fixtures';

test('a vote in a re-share counts for the original opinion, and a gift shows on both', async ({ page }) => {
  await page.goto('/dev/Cards');
  const crabs = page.getByRole('radio', { name: /^Le crabe/ });
  await expect(crabs).toHaveCount(2, { timeout: 30_000 }); // the page renders every kind of card
  const answered = page.waitForResponse(/api\/votes/);
  await crabs.last().click();
  await answered;
  await expect(page.getByRole('radio', { name: 'Le crabe, 3/43, 6.98%', checked: true })).toHaveCount(2);

  const cards = page.getByTestId(/^opinion-/).filter({ has: crabs });
  await page.route(/api\/soutiens/, () => {}); // a like without an answer must not delay the gift
  await cards
    .first()
    .getByRole('button', { name: /^J'aime, \d+/ })
    .click();
  await cards.first().getByRole('button', { name: 'Cadeaux', exact: true }).click();
  await page.getByRole('radio', { name: /, 5 coins$/ }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Envoyer' }).click();
  await page.getByText(/Votre nouveau solde est de/).waitFor();
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await expect(cards.getByRole('button', { name: 'Cadeaux, 5 coins' })).toHaveCount(2);
});
