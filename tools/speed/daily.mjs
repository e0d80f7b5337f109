#!/usr/bin/env node
// Prints what the app has stored for somebody who uses it daily: signed in, with long feeds read some pages far.
//   node daily.mjs APP_URL API_URL > storage.json
import { chromium } from '@playwright/test';
import { findChromium } from '../chromium.mjs';

const PAGES = 5;
const [app, api] = process.argv.slice(2);

for (let tries = 0; tries < 300 && !(await fetch(`${api}/api/get-countries`).catch(() => null)); tries++)
  await new Promise((done) => setTimeout(done, 100)); // the back end may still be starting
const filled = await fetch(`${api}/dev/fill`, { method: 'POST' });
if (!filled.ok) throw new Error(`dev/fill answered ${filled.status}.`);

const browser = await chromium.launch({ executablePath: await findChromium() });
const page = await browser.newPage({ viewport: { width: 390, height: 844 }, locale: 'fr-FR' });
await page.addInitScript(() => {
  localStorage.setItem('secure:request_permission', 'granted');
  localStorage.setItem('mmkv.default\\user_lang_session', 'fr'); // a first start would forget the consent
});
await page.goto(app);
await page.getByPlaceholder('Email ou Matricule').fill('awa@vokari.example');
await page.getByPlaceholder('Mot de passe').fill('vokari-local');
await page.getByRole('button', { name: 'Se connecter' }).click();

for (const [tab, feed, key] of [
  ['Potes', 'Home', 'home_opinions_cache'],
  ['Publique', 'ForYou', 'random_or_for_you_opinions_cache'],
]) {
  await page.getByRole('tab', { name: tab }).click();
  await page.waitForFunction(
    ([feed, key, pages]) => {
      document.querySelector(`[data-testid=opinions-${feed}]`)?.scrollBy(0, innerHeight * 2);
      return JSON.parse(localStorage.getItem(`mmkv.default\\${key}`))?.pages.length >= pages;
    },
    [feed, key, PAGES],
    { polling: 100, timeout: 120_000 },
  );
}

console.log(await page.evaluate(() => JSON.stringify(localStorage)));
await browser.close();
