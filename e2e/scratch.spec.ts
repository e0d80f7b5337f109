import { expect, signIn, test } from './journey';

test('a comment outlives the page', async ({ page, backend }) => {
  await signIn(page, 'awa');
  const field = page.getByText('Ecrivez ici').locator('visible=true').first();
  await field.click();
  await page.getByPlaceholder('Ecrivez ici').locator('visible=true').first().fill('Avant la fin de tout');
  await page.screenshot({ path: '/tmp/c1.png' });
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Galerie' }).locator('visible=true').first().click();
  await (await chooser).setFiles('docs/screens.jpg');
  await page.waitForTimeout(1000);
  await page.screenshot({ path: '/tmp/c2.png' });
  await backend('dev/rule', { method: 'POST', path: 'api/comments/v2/store', times: 1, delay: 60000 });
  await page.getByRole('button', { name: 'Envoyer', exact: true }).locator('visible=true').first().click();
  await page.waitForTimeout(2500);
  await page.screenshot({ path: '/tmp/c3.png' });
  await page.reload();
  await page.waitForTimeout(15000);
  await page.screenshot({ path: '/tmp/c4.png' });
  const rows = await page.evaluate(() => localStorage.getItem('mmkv.default\\unsent_publications'));
  console.log('left', rows);
  console.log('shown', await page.getByText('Avant la fin de tout').count());
});
