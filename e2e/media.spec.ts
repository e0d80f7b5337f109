import { expect, test } from './fixtures';

test('the viewer opens the pressed picture, and saves the one on the screen', async ({ page }) => {
  await page.goto('/dev/Media');
  const third = await page.getByRole('button', { name: 'Photo 3 sur 3' }).locator('img').getAttribute('src');
  await page.getByRole('button', { name: 'Photo 2 sur 3' }).click();
  const pictures = page.getByRole('slider', { name: 'Photos' });
  await expect(pictures).toHaveAttribute('aria-valuetext', 'Photo 2 sur 3');

  await pictures.hover({ position: { x: 350, y: 400 } });
  await page.mouse.down();
  await page.mouse.move(30, 400, { steps: 10 });
  await page.mouse.up();
  await expect(pictures).toHaveAttribute('aria-valuetext', 'Photo 3 sur 3');

  const saved = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Télécharger' }).click();
  expect((await saved).suggestedFilename()).toBe(third?.split('/').at(-1));
  await page.getByRole('button', { name: 'OK' }).click();
  await page.keyboard.press('Escape');
  await expect(pictures).toBeHidden();
});

test('the camera records a video while its button is held, and takes a picture at a tap', async ({ page }) => {
  await page.goto('/dev/Media');
  const shutter = page.getByRole('button', { name: 'Prendre une photo' });
  await page.getByRole('button', { name: 'ModalCamera' }).click();
  await shutter.click({ trial: true }); // waits for the button and moves the mouse there, without a click
  await page.mouse.down();
  await expect(page.getByRole('timer')).toHaveText(/0:0[4-9]/, { timeout: 10_000 }); // videos under 2 s are dropped
  await page.mouse.up();
  await expect(page.getByTestId('taken')).toContainText('Video');

  await page.getByRole('button', { name: 'ModalCamera' }).click();
  await shutter.click();
  await expect(page.getByTestId('taken')).toContainText('Image');
  await expect(shutter).toBeHidden();
});
