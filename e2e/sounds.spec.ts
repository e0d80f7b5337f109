import { expect, test } from './fixtures';

test('a sound plays and seeks, and pauses when it is out of view or a recording starts', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 600 });
  await page.goto('/dev/Sounds');
  const player = page.getByTestId('opinion');
  const play = player.getByRole('button', { name: 'Écouter' });
  const pause = player.getByRole('button', { name: 'Pause' });
  await expect(player).toContainText('0:00 / 0:13');

  for (const rate of ['1x', '1.3x', '1.5x', '2x']) await player.getByRole('button', { name: rate }).click();
  await player.getByRole('slider').click();
  await expect(player).toContainText(/0:0[67] \/ 0:13.*1x/);

  await play.click();
  await expect(pause).toBeVisible();
  await page.getByText('a missing file').scrollIntoViewIfNeeded();
  await expect(play).toBeVisible();
  await expect(player).not.toContainText('0:00');

  const recorder = page.getByTestId('recorder').first();
  await play.click();
  await recorder.getByRole('button', { name: 'Enregistrer' }).click();
  await expect(recorder).toContainText('0:02');
  await expect(play).toBeVisible();
  await expect(player).not.toContainText('0:00');
  await recorder.getByRole('button', { name: 'Terminer' }).click();

  await recorder.getByRole('button', { name: 'Écouter' }).click();
  await expect(recorder).toContainText('0:01 /');
  await expect(recorder).toContainText('0:00 /');
  await expect(recorder.getByRole('button', { name: 'Écouter' })).toBeVisible();
});

test('starting a sound pauses the one that plays', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 1400 });
  await page.goto('/dev/Sounds');
  const buttons = page.getByRole('button', { name: /^(Écouter|Pause)$/ });
  await expect(buttons.first()).toBeVisible();
  await expect(page.getByLabel('Chargement de l’audio')).toHaveCount(0);
  for (const [started, other] of [
    [0, 1],
    [1, 0],
  ] as const) {
    await buttons.nth(started).click();
    await expect(buttons.nth(started)).toHaveAccessibleName('Pause');
    await expect(buttons.nth(other)).toHaveAccessibleName('Écouter');
  }
});

test('a sound that fails to load shows an error, and loads at the second try', async ({ page }) => {
  const address = '**/audio-rappel-reunion.m4a';
  await page.route(address, (route) => route.abort());
  await page.goto('/dev/Sounds');
  const player = page.getByTestId('opinion');
  await expect(player.getByRole('alert')).toBeVisible();

  await page.unroute(address);
  await player.getByRole('button', { name: 'Réessayer' }).click();
  await expect(player).toContainText('0:00 / 0:13');
});
