import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';

const BROWSER_NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

const onPath = (name) => {
  const { status, stdout } = spawnSync('which', [name], { encoding: 'utf8' });
  return status === 0 ? stdout.trim() : undefined;
};

async function findPlaywrightBrowser() {
  const { chromium } = await import('@playwright/test');
  const path = chromium.executablePath();
  return existsSync(path) ? path : undefined;
}

async function findInstalled() {
  return process.env.CHROMIUM || BROWSER_NAMES.map(onPath).find(Boolean) || (await findPlaywrightBrowser());
}

const run = (command, args) => execFileSync(command, args, { stdio: ['ignore', 'ignore', 'inherit'] });

/** Returns false if the system has no apt, if the user isn't root, or after a failure. */
function installWithApt() {
  if (!onPath('apt-get') || process.getuid?.() !== 0) return false;
  try {
    run('apt-get', ['update']);
    run('apt-get', ['install', '-y', '--no-install-recommends', 'chromium']);
    return true;
  } catch {
    return false;
  }
}

/** The path of the browser for tests: the one in CHROMIUM, on PATH, or installed by Playwright. Installs one if needed. */
export async function findChromium() {
  const existing = await findInstalled();
  if (existing) return existing;
  console.log('No Chromium found: installing one.');
  if (!installWithApt()) run('npx', ['playwright', 'install', 'chromium']);
  const installed = await findInstalled();
  if (!installed) throw new Error('No Chromium could be installed: set CHROMIUM to the path of one.');
  return installed;
}
