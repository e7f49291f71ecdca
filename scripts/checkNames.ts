import { execSync } from 'node:child_process';

/** On the disk of a Mac or a Windows machine, `./osd` finds `Osd.tsx` as well. */
const files = execSync('git ls-files --cached --others --exclude-standard', { encoding: 'utf8' });
const byName = new Map<string, string>();
let isClear = true;
for (const file of new Set(
  files
    .trim()
    .split('\n')
    .map((path) => path.replace(/\.[^/.]+$/, '')),
)) {
  const other = byName.get(file.toLowerCase());
  if (other) console.error(`${other} and ${file} differ only in case: rename one.`);
  isClear &&= !other;
  byName.set(file.toLowerCase(), file);
}
if (!isClear) process.exit(1);
