import { spawnSync } from 'node:child_process';

/** How long people wait for the finished application, in a real browser. */
const run = (command: string, ...args: string[]) => spawnSync(command, args, { stdio: 'inherit' });
run('npm', 'run', '--silent', 'build');
run('npx', 'playwright', 'test', '--config', 'bench/pages/playwright.config.ts');
