import { spawn } from 'node:child_process';

/** The service and the app, both starting anew when their files change. */
const run = (command: string, ...args: string[]) =>
  spawn('npx', [command, ...args], { stdio: 'inherit' }).on('exit', () => process.exit());

run('tsx', 'watch', 'service/main.ts');
run('vite');
console.log('\n  The app, reloading on change: http://localhost:4101\n');
