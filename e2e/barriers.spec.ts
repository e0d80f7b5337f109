import { readFileSync } from 'node:fs';
import type { Locator, Page, Request } from '@playwright/test';
import { barriers } from './barriers';
import { expect, signIn, test } from './journey';

/** The keys of a table of the app, whose code can't be loaded here. */
function keysOf(file: string, table: string, key: RegExp) {
  const [, rows = ''] =
    new RegExp(`export const ${table}\\b.*?= \\{(.*?)\\};\\n(?! )`, 's').exec(readFileSync(file, 'utf8')) ?? [];
  const keys = rows.match(key);
  if (!keys) throw new Error(`${file} has no ${table}.`);
  return keys;
}

const routes = keysOf('dev/routeSamples.ts', 'routeSamples', /(?<=^ {2})\w+(?=:)/gm);
const pages = keysOf('dev/pages.ts', 'pages', /\w+/g);

// Sizes follow the width, so the narrowest phone has the smallest targets. It is as high as a long page.
test.use({ viewport: { width: 320, height: 2400 } });

const QUIET_MS = 300;

/** Gives a wait for the moment when nothing has been asked of the back end for longer than any fade. */
function watchRequests(page: Page) {
  const running = new Set<Request>();
  let lastEnd = 0;
  const end = (request: Request) => running.delete(request) && (lastEnd = Date.now());
  page.on('request', (request) => request.resourceType() !== 'media' && running.add(request));
  page.on('requestfinished', end).on('requestfailed', end);
  page.on('domcontentloaded', () => running.clear());
  return async () => {
    lastEnd = Date.now();
    await expect.poll(() => running.size === 0 && Date.now() - lastEnd > QUIET_MS, { intervals: [50] }).toBe(true);
  };
}

/** Checks the page in both themes, and all that opens from it. */
async function check(page: Page, path: string, isThere: Locator, openers?: string) {
  const settle = watchRequests(page);
  const dialogs = page.locator('[role=dialog]');

  async function checkWithin(root: Locator, name: string) {
    await settle();
    // A slow machine may have been caught within a fade: what is found must be there at a second look.
    if ((await barriers(page)).length > 0) {
      await settle();
      expect.soft(await barriers(page), name).toEqual([]);
    }
    if (!openers) return;
    const before = await dialogs.count();
    for (const opener of await root.locator(openers).all()) {
      const title = await opener.getAttribute('aria-label');
      await opener.click();
      await expect(dialogs).toHaveCount(before + 1);
      await checkWithin(dialogs.nth(before), `${name}, ${title}`);
      await page.keyboard.press('Escape');
      await expect(dialogs).toHaveCount(before);
    }
  }

  for (const colorScheme of ['light', 'dark'] as const) {
    await page.emulateMedia({ colorScheme, reducedMotion: colorScheme === 'dark' ? 'reduce' : 'no-preference' });
    await page.goto(path);
    await expect(isThere).toBeVisible();
    await checkWithin(page.locator('body'), colorScheme);
  }
}

// One alone: npx playwright test barriers -g 'route About'
for (const route of routes) {
  test(`route ${route} has no barriers`, ({ page }) =>
    check(page, `/dev/open/${route}`, page.locator(`body[data-open=${route}]`)));
}

for (const name of pages) {
  test(`page ${name} has no barriers, nor has what opens from it`, async ({ page }) => {
    test.slow();
    const openers = ':is([data-testid=opener], [role=combobox]):not([aria-disabled=true])';
    await check(page, `/dev/${name}`, page.getByRole('button', { name, exact: true }).first(), openers);
  });
}

test('the sign-in has no barriers', ({ page }) => check(page, '/', page.getByRole('button', { name: 'Se connecter' })));

test.describe('on a new phone', () => {
  test.use({ hasConsented: false });
  test('the page about permissions has no barriers', async ({ page }) => {
    await signIn(page, 'awa');
    await check(page, '/', page.getByRole('button', { name: 'Continuer', exact: true }));
  });
});

test('all of a field’s frame focuses it, and the focus doesn’t hide its fault', async ({ page }) => {
  await page.goto('/');
  const field = page.getByPlaceholder('Mot de passe');
  const frame = page.locator('[tabindex="-1"]').filter({ has: field }).last();
  await page.getByRole('button', { name: 'Se connecter' }).click();
  await expect(field).not.toBeFocused();
  await frame.click({ position: { x: 4, y: 4 } });
  await expect(field).toBeFocused();
  await expect(frame).toHaveCSS('outline-color', 'rgb(255, 0, 0)');
});

test('a banner gives way to the next, and leaves nothing behind', async ({ page }) => {
  await page.goto('/dev/Overlays');
  await page.getByRole('button', { name: 'Success' }).click();
  await expect(page.getByRole('alert')).toContainText('Profil');
  await page.getByRole('button', { name: 'Error' }).click();
  await expect(page.getByRole('alert')).toContainText('Oops');
  await expect(page.getByRole('alert')).toBeInViewport();
  await expect(page.getByRole('alert')).toHaveCount(0);
});
