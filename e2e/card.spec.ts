import type { Page } from '@playwright/test';
import { button, expect, test } from './fixtures';

/** Waits for the screen of the opinion, since a feed with its own cards shows first. */
async function openDetail(page: Page, viewer: string) {
  await page.goto(`/dev/open/ViewOpinion?as=${viewer}`);
  await page.locator('body[data-open]').waitFor();
  await expect(page.getByRole('heading', { name: 'Opinion', exact: true })).toBeVisible();
}

/** Chooses an entry in the menu of the opinion at this position on the page. */
async function choose(page: Page, entry: string, position = 0) {
  await button(page, 'Options').nth(position).click();
  await page.getByRole('menuitem', { name: entry, exact: true }).click();
}

test('after twenty likes on a slow server with failures, the card matches the server', async ({ page, backend }) => {
  await page.goto('/dev/Menus');
  const thumb = page.getByRole('button', { name: /^J'aime, \d+/ }).first();
  await thumb.waitFor();
  const slowLike = { method: 'POST', path: 'api/soutiens/v2/store', delay: 200 };
  // The first four requests fail, each in another way. The others are only slow.
  for (const fault of [{ lose: true }, { status: 500 }, { body: { success: false } }, { drop: true }]) {
    await backend('dev/rule', { ...slowLike, ...fault, times: 1 });
  }
  await backend('dev/rule', { ...slowLike, times: 20 });
  for (let tap = 0; tap < 20; tap++) await thumb.click({ delay: 40 });

  await expect(async () => {
    const shown = await thumb.getAttribute('aria-label');
    const fresh = await page.context().newPage();
    await fresh.goto('/dev/Menus');
    await expect(fresh.getByRole('button', { name: shown!, exact: true }).first()).toBeVisible();
  }).toPass();
});

/** Opens the screen of an opinion. Returns the path of the opinion in the API. */
async function openOwnOpinion(page: Page) {
  const loaded = page.waitForResponse(/api\/opinions\/\d+$/);
  await openDetail(page, 'awa');
  return new URL((await loaded).url()).pathname.slice(1);
}

test('a bookmark returns if the server fails to remove it', async ({ page, backend }) => {
  const path = await openOwnOpinion(page);
  const favourite = page.getByRole('checkbox', { name: /^Favori/ }).first();
  await favourite.click();
  await expect(favourite).toBeChecked();
  await backend('dev/rule', { method: 'DELETE', path: `${path}/remove_bookmark`, times: 1, status: 500, delay: 800 });
  await choose(page, 'Retirer des favoris');
  await expect(favourite).not.toBeChecked(); // the optimistic update
  await expect(favourite).toBeChecked();
});

test('the author deletes an opinion at the second try, although that answer is lost', async ({ page, backend }) => {
  const path = await openOwnOpinion(page);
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
  // The positions of two opinions on the page.
  const [secondOfAwa, firstOfBen] = [2, 3];
  await button(page, 'Options').nth(6).waitFor(); // the last opinion

  await backend('dev/rule', { method: 'POST', path: 'api/opinions/1161/pinn', times: 1, lose: true });
  await choose(page, 'Épingler au profil', secondOfAwa);
  await button(page, 'Épingler').click();
  await choose(page, 'Désépingler du profil', secondOfAwa - 1); // it is Awa's first opinion now

  await backend('dev/rule', { method: 'POST', path: 'api/profile/mute', times: 1, lose: true });
  await choose(page, 'Masquer Ben Whitaker', firstOfBen);
  await button(page, 'Confirmer').click();
  await choose(page, 'Démasquer', firstOfBen);
});
