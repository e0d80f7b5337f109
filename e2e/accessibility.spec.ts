import { readFileSync } from 'node:fs';
import type { Locator, Page, Request } from '@playwright/test';
import { accessibilityFaults } from './accessibility';
import { expect, signIn, test } from './fixtures';

/** Reads the keys of an exported object from its source file, since Playwright can't load the app's code. */
function keysOf(file: string, name: string) {
  const [, fromObject = ''] = readFileSync(file, 'utf8').split(`export const ${name}`);
  const [object = ''] = fromObject.split('\n};');
  const keys = object.match(/(?<=^ {2})\w+(?=[:,])/gm); // nested keys are indented further
  if (!keys) throw new Error(`${file} has no ${name}.`);
  return keys;
}

const routes = keysOf('dev/routeSamples.ts', 'routeSamples');
const pages = keysOf('dev/pages.ts', 'pages');

// Sizes depend on the width, so the narrowest phone has the smallest buttons. The height shows a long page at once.
test.use({ viewport: { width: 320, height: 2400 } });

const QUIET_MS = 300;

/** Returns a function that waits until no request has run for longer than any fade animation takes. */
function watchRequests(page: Page) {
  const running = new Set<Request>();
  let lastEnd = 0;
  const handleEnd = (request: Request) => {
    if (running.delete(request)) lastEnd = Date.now();
  };
  page.on('request', (request) => request.resourceType() !== 'media' && running.add(request));
  page.on('requestfinished', handleEnd).on('requestfailed', handleEnd);
  page.on('domcontentloaded', () => running.clear());
  return async () => {
    lastEnd = Date.now();
    await expect.poll(() => running.size === 0 && Date.now() - lastEnd > QUIET_MS, { intervals: [50] }).toBe(true);
  };
}

/** Returns a function that checks the page once it is idle, and every dialog that the `openers` open. */
function checkerOf(page: Page, openers?: string) {
  const waitUntilIdle = watchRequests(page);
  const dialogs = page.locator('[role=dialog]');

  return async function check(name: string, root: Locator = page.locator('body')) {
    await waitUntilIdle();
    // On a slow machine the first check may run during a fade animation. Only faults that remain count.
    if ((await accessibilityFaults(page)).length > 0) {
      await waitUntilIdle();
      expect.soft(await accessibilityFaults(page), name).toEqual([]);
    }
    if (!openers) return;
    const before = await dialogs.count();
    for (const opener of await root.locator(openers).all()) {
      const title = await opener.getAttribute('aria-label');
      await opener.click();
      await expect(dialogs).toHaveCount(before + 1);
      await check(`${name}, ${title}`, dialogs.nth(before));
      await page.keyboard.press('Escape');
      await expect(dialogs).toHaveCount(before);
    }
  };
}

// Starting the app takes much longer than checking a screen, so one start serves many routes.
const GROUPS = 4;
const groups = process.env.ROUTE // for a single route: ROUTE=About npx playwright test accessibility -g routes
  ? [[process.env.ROUTE]]
  : Array.from({ length: GROUPS }, (_, group) => routes.filter((_route, index) => index % GROUPS === group));

for (const colorScheme of ['light', 'dark'] as const) {
  test.describe(colorScheme, () => {
    // Dark mode and reduced motion are tested together, which saves two more runs.
    test.use({ colorScheme, contextOptions: { reducedMotion: colorScheme === 'dark' ? 'reduce' : 'no-preference' } });

    for (const name of pages) {
      test(`page ${name} and its dialogs are accessible`, async ({ page }) => {
        test.slow();
        const check = checkerOf(page, ':is([data-testid=opener], [role=combobox]):not([aria-disabled=true])');
        await page.goto(`/dev/${name}`);
        await expect(page.getByRole('button', { name, exact: true }).first()).toBeVisible();
        await check(name);
      });
    }

    for (const group of groups) {
      test(`the routes in the group of ${group[0]} are accessible`, async ({ page }) => {
        test.slow();
        const check = checkerOf(page);
        for (const route of group) {
          if (route === group[0]) await page.goto(`/dev/open/${route}`);
          else await page.evaluate((detail) => dispatchEvent(new CustomEvent('open-route', { detail })), route);
          await expect(page.locator(`body[data-open=${route}]`)).toBeVisible();
          await check(route);
        }
      });
    }

    test.describe('on a new phone', () => {
      test.use({ hasConsented: false });
      test('the sign-in and the page about permissions are accessible', async ({ page }) => {
        const check = checkerOf(page);
        await page.goto('/');
        await expect(page.getByRole('button', { name: 'Se connecter' })).toBeVisible();
        await check('sign-in');
        await signIn(page, 'awa');
        await expect(page.getByRole('button', { name: 'Continuer', exact: true })).toBeVisible();
        await check('permissions');
      });
    });
  });
}

test('the check finds faults that are added to a screen', async ({ page }) => {
  await page.goto('/dev/open/About');
  await page.getByText('Version', { exact: true }).evaluate((text) =>
    text.insertAdjacentHTML(
      'afterend',
      `<div role="button" style="height: 44px"></div>
       <div role="button" style="height: 40px">Low</div>
       <div role="button" style="height: 44px" aria-label="Other">Shown</div>
       <div style="color: #808080">Grey</div>
       <div style="color: red">Red</div>`,
    ),
  );
  const findings = [
    /^aria-command-name/,
    /^color-contrast.*Grey/,
    /^color-contrast.*Red/,
    /^too small: "Low"/,
    /lacks words of "Shown"/,
  ];
  await expect.poll(() => accessibilityFaults(page)).toEqual(findings.map((finding) => expect.stringMatching(finding)));
});

test('a tap anywhere in its frame focuses a field, and the frame stays red while the field is invalid', async ({
  page,
}) => {
  await page.goto('/');
  const field = page.getByPlaceholder('Mot de passe');
  const frame = page.locator('[tabindex="-1"]').filter({ has: field }).last();
  await page.getByRole('button', { name: 'Se connecter' }).click(); // an empty password is invalid
  await expect(field).not.toBeFocused();
  await frame.click({ position: { x: 4, y: 4 } });
  await expect(field).toBeFocused();
  await expect(frame).toHaveCSS('outline-color', 'rgb(255, 0, 0)');
});

test('a new banner replaces the current one, and disappears by itself', async ({ page }) => {
  await page.goto('/dev/Overlays');
  await page.getByRole('button', { name: 'Success' }).click();
  await expect(page.getByRole('alert')).toContainText('Profil');
  await page.getByRole('button', { name: 'Error' }).click();
  await expect(page.getByRole('alert')).toContainText('Oops');
  await expect(page.getByRole('alert')).toBeInViewport();
  await expect(page.getByRole('alert')).toHaveCount(0);
});
