// Runs before the other tools. Checks the version of Node.js, and installs the packages if the lock file is newer.
import { execFileSync } from 'node:child_process';
import { readFileSync, statSync } from 'node:fs';

const minVersion = JSON.parse(readFileSync('package.json', 'utf8')).engines.node.replace('>=', '');
const { node } = process.versions;
if (node.localeCompare(minVersion, 'en', { numeric: true }) < 0) {
  console.error(`This needs Node.js ${minVersion} or later, and runs on ${node}.`);
  process.exit(1);
}

const changedAt = (file) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0;

if (changedAt('node_modules/.package-lock.json') < changedAt('package-lock.json')) {
  console.log('Installing the packages: about a minute.');
  execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], { stdio: 'inherit' });
}
