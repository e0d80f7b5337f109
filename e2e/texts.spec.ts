import { expect, test } from './fixtures';

test('a mention is typed into the middle of a text, and a caption is translated and previewed', async ({ page }) => {
  await page.goto('/dev/Texts');
  await page.getByRole('button', { name: 'MentionneInput, Sheet' }).click();
  const field = page.getByPlaceholder('Dites quelque chose...');
  await field.press('Home');
  await field.pressSequentially('@dan m');
  await page.getByRole('link', { name: 'Dan Mensah' }).click();
  await page.keyboard.type(' ! ');
  await expect(field).toHaveValue('@Dan Mensah ! Pour @Ben Whitaker : ');
  await expect(page.getByText(/^@\[Dan Mensah]\(\d+\) ! Pour @\[Ben Whitaker]\(2\) :/)).toBeVisible();

  await page.reload();
  await page.getByRole('button', { name: 'EN, traduire en anglais' }).first().click();
  await expect(page.getByText(/^\[en] Debout a cinq heures avec @Ben Whitaker et @Foot Club .* c'est/)).toBeVisible();
  await expect(page.getByText('All about les marches de nuit, on one page.')).toBeVisible();
});
