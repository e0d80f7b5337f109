import { expect, test } from './fixtures';

test.use({ viewport: { width: 320, height: 568 }, hasTouch: true });

test('a long press on the like button opens the reactions, which fit on the screen and stay open until a choice', async ({
  page,
}) => {
  await page.goto('/dev/Choices');
  // 148512 reactions, of which 15300 are "J'adore".
  const button = page.getByRole('button', { name: /, 148512/ });
  const bar = page.getByRole('dialog', { name: 'Réactions' });
  const screen = await page.context().newCDPSession(page);

  async function hold() {
    const { x, y } = (await button.boundingBox())!;
    await screen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 20, y: y + 20 }] });
    await expect(bar).toBeVisible();
    await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
    return y;
  }

  await button.scrollIntoViewIfNeeded();
  const top = await hold();
  await expect(bar.getByRole('radio')).toHaveCount(6);
  for (const entry of await bar.getByRole('radio').all()) {
    await expect(entry).toBeInViewport({ ratio: 1 });
    const { y, width, height } = (await entry.boundingBox())!;
    expect(Math.min(width, height)).toBeGreaterThanOrEqual(44);
    expect(y + height).toBeLessThanOrEqual(top);
  }
  await bar.getByRole('radio', { name: "J'adore, 15.3K" }).tap();
  await expect(bar).toBeHidden();
  await expect(button).toHaveAccessibleName("J'adore, 148512, votre réaction");

  // At the top of the screen the bar opens below the button. A tap on the button only closes the bar.
  await button.evaluate((element) => element.scrollIntoView());
  const atTop = await hold();
  await expect
    .poll(async () => (await bar.getByRole('radio', { checked: true }).boundingBox())?.y)
    .toBeGreaterThan(atTop);
  await page.touchscreen.tap((await page.getByText('148512').boundingBox())!.x, atTop + 20);
  await expect(bar).toBeHidden();
  await expect(button).toHaveAccessibleName("J'adore, 148512, votre réaction");
});
