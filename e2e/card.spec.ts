import type { Page } from '@playwright/test';
import { button, expect, test } from './fixtures';

/** Waits for the screen of the opinion, since a feed with its own cards shows first. */
async function openDetail(page: Page, viewer: string) {
  await page.goto(`/dev/open/ViewOpinion?as=${viewer}`);
  await page.locator('body[data-open]').waitFor();
  await expect(page.getByRole('heading', { name: 'Opinion', exact: true })).toBeVisible();
}

async function choose(page: Page, entry: string, header = 0) {
  await button(page, 'Options').filter({ visible: true }).nth(header).click();
  await page.getByRole('menuitem', { name: entry, exact: true }).click();
}

test('after twenty likes on a slow server with failures, the card matches the server', async ({ page, backend }) => {
  await page.goto('/dev/Menus');
  const thumb = page.getByRole('button', { name: /^J'aime, \d+/ }).first();
  await thumb.waitFor();
  const store = { method: 'POST', path: 'api/soutiens/v2/store', times: 1, delay: 200 };
  for (const fault of [{ lose: true }, { status: 500 }, { body: { success: false } }, { drop: true }]) {
    await backend('dev/rule', { ...store, ...fault });
  }
  await backend('dev/rule', { ...store, times: 20 });
  for (let tap = 0; tap < 20; tap++) await thumb.click({ delay: 40 });

  await expect(async () => {
    const shown = await thumb.getAttribute('aria-label');
    const fresh = await page.context().newPage();
    await fresh.goto('/dev/Menus');
    await expect(fresh.getByRole('button', { name: shown!, exact: true }).first()).toBeVisible();
  }).toPass();
});

test('the author bookmarks an opinion, and deletes it although the answer is lost', async ({ page, backend }) => {
  const loaded = page.waitForResponse(/api\/opinions\/\d+$/);
  await openDetail(page, 'awa');
  const path = new URL((await loaded).url()).pathname.slice(1);
  const favourite = page.getByRole('checkbox', { name: /^Favori/ }).first();
  await favourite.click();
  await expect(favourite).toBeChecked();
  await backend('dev/rule', { method: 'DELETE', path: `${path}/remove_bookmark`, times: 1, status: 500, delay: 800 });
  await choose(page, 'Retirer des favoris');
  await expect(favourite).not.toBeChecked();
  await expect(favourite).toBeChecked();

  await backend('dev/rule', { method: 'DELETE', path, times: 1, status: 500 });
  await choose(page, 'Supprimer');
  await button(page, 'Confirmer').click();
  await button(page, 'OK').click();
  await backend('dev/rule', { method: 'DELETE', path, times: 1, lose: true });
  await choose(page, 'Supprimer');
  await button(page, 'Confirmer').click();
  await expect(page.getByRole('heading', { name: 'Opinion', exact: true })).toBeHidden();
});

test('a reader hides an opinion, and its screen closes although the answer is lost', async ({ page, backend }) => {
  await openDetail(page, 'chloe');
  await backend('dev/rule', { method: 'POST', path: 'api/opinions/{sond_id}/mute', lose: true });
  await choose(page, 'Masquer opinion');
  await button(page, 'Confirmer').click();
  await expect(page.getByRole('heading', { name: 'Opinion', exact: true })).toBeHidden();
});

test('pinning and muting can be undone after a lost answer', async ({ page, backend }) => {
  await page.goto('/dev/Menus');
  // The numbers are the positions of the opinion on the page, before and after the change.
  const cases = [
    [2, 'api/opinions/1161/pinn', 'Épingler au profil', 'Épingler', 'Désépingler du profil', 1], // it moves to the top
    [3, 'api/profile/mute', 'Masquer Ben Whitaker', 'Confirmer', 'Démasquer', 3],
  ] as const;
  await button(page, 'Options').nth(6).waitFor();
  for (const [header, path, entry, confirm, undo, headerAfter] of cases) {
    await backend('dev/rule', { method: 'POST', path, times: 1, lose: true });
    await choose(page, entry, header);
    await button(page, confirm).click();
    await choose(page, undo, headerAfter);
  }
});
