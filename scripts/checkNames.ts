import { execSync } from 'node:child_process';

/** On the disk of a Mac or a Windows machine, `./osd` finds `Osd.tsx` as well. */
const files = execSync('git ls-files --cached --others --exclude-standard', { encoding: 'utf8' });
const names = files.split('\n').map((path) => path.replace(/\.[^/.]+$/, ''));
const known = new Map<string, string>();
for (const name of new Set(names)) {
  const other = known.get(name.toLowerCase());
  known.set(name.toLowerCase(), name);
  if (!other) continue;
  console.error(`${other} and ${name} differ only in case: rename one.`);
  process.exitCode = 1;
}
