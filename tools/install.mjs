// Run before anything else: sees to Node.js, and to the packages of the lock file when they are missing or older than it.
import { execFileSync } from 'node:child_process';
import { readFileSync, statSync } from 'node:fs';

const least = JSON.parse(readFileSync('package.json', 'utf8')).engines.node.replace('>=', '');
const { node } = process.versions;
if (node.localeCompare(least, 'en', { numeric: true }) < 0) {
  console.error(`This needs Node.js ${least} or later, and runs on ${node}.`);
  process.exit(1);
}

const changedAt = (file) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0;

if (changedAt('node_modules/.package-lock.json') < changedAt('package-lock.json')) {
  console.log('Installing the packages: about a minute.');
  execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], { stdio: 'inherit' });
}
