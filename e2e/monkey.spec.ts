import type { Page } from '@playwright/test';
import { expect, test } from './fixtures';

/*
 * A monkey test: random presses on the screen, while the back end delays, refuses, drops and loses answers. The seed
 * decides the user and the presses. To run more seeds, or to repeat a failed one:
 *
 *     SEEDS=20 PRESSES=150 npx playwright test monkey
 *     SEED=17 FROM=HomeStack PRESSES=150 npx playwright test monkey
 */

/** After so many presses all requests must end, and the user must be able to go back from every screen. */
const PRESSES_PER_ROUND = 20;
const firstSeed = Number(process.env.SEED ?? 1);
const seeds = Array.from({ length: Number(process.env.SEEDS ?? 1) }, (_, index) => firstSeed + index);
const starts = (process.env.FROM ?? 'HomeStack,PublicStack,OneToOneStack,AgoraStack').split(',');
const pressCount = Number(process.env.PRESSES ?? PRESSES_PER_ROUND);

/** How long a spinner may show while the server works. The app tries a request four times within seven seconds. */
const MAX_SPINNER_MS = 15_000;
/** The start of the app sends about thirty. */
const MAX_REQUESTS_PER_SECOND = 45;
const MAX_EQUAL_REQUESTS_IN_FIVE_SECONDS = 8;

const faults = [
  { status: 200, body: { success: false } },
  { status: 422, body: { success: false, message: 'No' } },
  { status: 500 },
  { status: 200, body: '<html>Busy</html>' },
  { delay: 1500 },
  { lose: true },
  'unsent' as const, // the request never reaches the server
];

/** Buttons that would end the session or the account. */
const FORBIDDEN_BUTTONS =
  /déconnecter|Log ?out|Sign out|Supprimer (le|mon) compte|Delete (the|my) account|Désactiver|Deactivate/i;
const CRASH_MESSAGE = /Quelque chose s'est mal passé,|Something went wrong\./;

/** Picks random items, the same ones for the same seed. Similar seeds give different results. */
function seededPick(seed: number) {
  let state = seed;
  return <Item>(items: readonly Item[]): Item => {
    state += 0x6d2b79f5;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return items[((mixed ^ (mixed >>> 14)) >>> 0) % items.length]!;
  };
}

const roles = ['button', 'link', 'tab', 'menuitem', 'switch', 'radio', 'checkbox', 'combobox'];
const pressable = ['button', 'a', 'input', 'textarea', ...roles.map((role) => `[role=${role}]`)].join();

/** The visible elements that nothing covers. */
function inView(page: Page, selector: string) {
  return page.evaluate((wanted) => {
    return [...document.querySelectorAll<HTMLElement>(wanted)].flatMap((element) => {
      const box = element.getBoundingClientRect();
      const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
      if (!box.width || !element.contains(document.elementFromPoint(x, y))) return [];
      const name = element.ariaLabel || element.innerText || element.getAttribute('placeholder') || element.tagName;
      return [{ x, y, name: name.replace(/\s+/g, ' ').slice(0, 40) }];
    });
  }, selector);
}

/** The name and the ids of a screen, without the parameters that only say how it was opened. */
const idsOf = (screen: string) => String(screen.match(/^\w+|"\w+_id":\d+/g));

/** Whether nothing is shown between the top bar and the tab bar. */
function isBlank(page: Page) {
  return page.evaluate(() => {
    const things = [...document.querySelectorAll('[dir=auto], img, video, canvas, input, textarea')];
    return !things.some((thing) => {
      const { top, bottom } = thing.getBoundingClientRect();
      return thing.checkVisibility() && bottom > 80 && top < innerHeight - 80;
    });
  });
}

const gestures = ['press', 'press', 'press', 'press', 'press', 'double', 'long', 'scroll', 'drag', 'back'] as const;

async function perform(
  gesture: Exclude<(typeof gestures)[number], 'back'>,
  { mouse }: Page,
  { x, y }: { x: number; y: number },
  pick: ReturnType<typeof seededPick>,
) {
  if (gesture === 'press') await mouse.click(x, y);
  if (gesture === 'double') await mouse.click(x, y, { clickCount: 2 });
  if (gesture === 'long') await mouse.click(x, y, { delay: 600 });
  if (gesture === 'scroll') {
    await mouse.move(x, y);
    await mouse.wheel(0, pick([-400, 400, 1200]));
  }
  if (gesture === 'drag') {
    await mouse.move(x, y);
    await mouse.down();
    await mouse.move(x + pick([-200, 0, 200]), y + pick([-200, 0, 200]), { steps: 5 });
    await mouse.up();
  }
}

for (const from of starts) {
  for (const seed of seeds) {
    const pick = seededPick(seed * 100 + from.length); // different presses for each tab
    const user = pick(['awa', 'ben', 'chloe', 'leo']);

    test.describe(`seed ${seed}`, () => {
      test.use({ locale: pick(['fr-FR', 'en-GB']), viewport: { width: pick([320, 390]), height: 844 } });

      test(`random presses from ${from}, as ${user}`, async ({ page, app, backend }) => {
        test.setTimeout(120_000 + pressCount * 5000);
        const presses: string[] = [];
        const problems: string[] = [];
        const requests: { at: number; call: string }[] = [];
        let isHealthy = true;

        page.on('pageerror', (error) => problems.push(`uncaught: ${error.stack}`));
        page.on('console', (message) => {
          if (message.type() === 'error' && !message.text().startsWith('Failed to load resource'))
            problems.push(`console.error: ${message.text()}`);
        });
        page.on('dialog', (dialog) => void dialog.accept());
        page.on('popup', (popup) => void popup.close());
        page.on('filechooser', (chooser) => void chooser.setFiles('backend/media/logo.png'));

        const pickForRequest = seededPick(seed + 1); // separate from `pick`, since the order of requests varies
        await page.route(`${app.api}/api/**`, async (route) => {
          const request = route.request();
          const { pathname } = new URL(request.url());
          const call = `${request.method()} ${request.url().slice(app.api.length)}`;
          const now = Date.now();
          requests.push({ at: now, call });
          const lastSecond = requests.filter(({ at }) => now - at < 1000);
          const repeated = requests.filter((earlier) => earlier.call === call && now - earlier.at < 5000);
          if (lastSecond.length > MAX_REQUESTS_PER_SECOND)
            problems.push(`too many requests: ${lastSecond.map((request) => request.call).join()}`);
          if (repeated.length > MAX_EQUAL_REQUESTS_IN_FIVE_SECONDS) problems.push(`repeated too often: ${call}`);
          const fault = isHealthy || pickForRequest([true, true, false]) ? undefined : pickForRequest(faults);
          if (fault === 'unsent') return route.abort();
          if (fault) await backend('dev/rule', { method: request.method(), path: pathname, ...fault });
          await route.continue();
        });

        const openScreens = () => page.evaluate(() => document.body.dataset.screens!.split('\n'));
        const dialogs = page.locator('[role=dialog], dialog[open]');
        /** Changes when a screen or a dialog opens or closes. */
        const navigationState = async () => JSON.stringify([await openScreens(), await dialogs.count()]);

        /** Like Android's back button: it closes a dialog first, else the screen. */
        async function back() {
          const before = await navigationState();
          await page.keyboard.press('Escape');
          await page.waitForTimeout(300);
          if ((await navigationState()) !== before) return;
          const systemDialog = page.locator('dialog[open]').last(); // needs an answer
          if (await systemDialog.count()) await systemDialog.getByRole('button').first().click();
          else if ((await openScreens()).length > 1) await page.evaluate(() => dispatchEvent(new Event('go-back')));
        }

        const timesPressed = (name: string) => presses.filter((press) => press.endsWith(` ${name}`)).length;

        /** Prefers buttons that were pressed less often. Otherwise the tab bar would get most presses. */
        async function pickTarget() {
          const reachable = (await inView(page, pressable)).filter(({ name }) => !FORBIDDEN_BUTTONS.test(name));
          if (reachable.length === 0) return undefined;
          const candidates = [pick(reachable), pick(reachable), pick(reachable)];
          return candidates.sort((a, b) => timesPressed(a.name) - timesPressed(b.name))[0];
        }

        async function press() {
          const target = await pickTarget();
          const gesture = pick(gestures);
          presses.push(`${(await openScreens()).at(-1)?.slice(0, 60)}: ${gesture} ${target?.name}`);
          if (gesture === 'back' || !target) return back();
          await perform(gesture, page, target, pick);
          const isInField = await page.evaluate(() => document.activeElement?.matches('input, textarea'));
          if (isInField) await page.keyboard.type(pick(['a', '12', '@be', 'Bonjour #foot 🙂 ', ' ']));
        }

        async function check() {
          if (await page.getByText(CRASH_MESSAGE).count()) problems.push('crashed');
          const screens = await openScreens();
          const twice = screens.find((screen, index) => index > 0 && idsOf(screen) === idsOf(screens[index - 1]!));
          if (twice) problems.push(`open twice: ${twice}`);
          const systemDialogs = await page.locator('dialog[open]').allInnerTexts();
          if (new Set(systemDialogs).size < systemDialogs.length) problems.push(`shown twice: ${systemDialogs[0]}`);
          expect(problems).toEqual([]);
        }

        async function finishRound() {
          isHealthy = true;
          const spinners = () => inView(page, '[role=progressbar]');
          await expect.poll(spinners, { message: 'all spinners disappear', timeout: MAX_SPINNER_MS }).toEqual([]);
          expect(await isBlank(page), 'the screen is blank').toBe(false);
          while ((await dialogs.count()) || (await openScreens()).length > 1) {
            const before = await navigationState();
            presses.push(`${(await openScreens()).at(-1)?.slice(0, 60)}: back`);
            await expect(async () => {
              await back(); // the first press may only close a popup of the browser
              expect(await navigationState()).not.toBe(before);
            }, 'going back closes a screen or a dialog').toPass({ timeout: 30_000 });
          }
          await check();
          isHealthy = false;
        }

        await page.goto(`/dev/open/${from}?as=${user}`);
        await expect(page.locator('body[data-screens]')).toBeVisible({ timeout: 60_000 });
        isHealthy = false;
        try {
          for (let count = 1; count <= pressCount; count++) {
            await press();
            await page.waitForTimeout(pick([50, 200, 700]));
            await check();
            if (count % PRESSES_PER_ROUND === 0) await finishRound();
          }
        } catch (error) {
          console.log(
            `SEED=${seed} FROM=${from} PRESSES=${pressCount}, the last presses:\n${presses.slice(-12).join('\n')}`,
          );
          throw error;
        }
      });
    });
  }
}
