import { spawn } from 'node:child_process';

/** The service and the app, both starting anew when their files change. Neither stays without the other. */
const parts = [['tsx', 'watch', 'service/main.ts'], ['vite']].map(([command, ...args]) =>
  spawn(command!, args, { stdio: 'inherit' }),
);
for (const part of parts) part.on('exit', () => parts.forEach((other) => void other.kill()));
console.log('\n  The app, reloading on change: http://localhost:4101\n');
