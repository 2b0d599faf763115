/** Builds and serves the application with the stand-in server behind it, and rebuilds on a change. */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { watch } from 'node:fs';
import { createServer } from 'node:net';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));
const page = Number(process.env.PORT ?? 4200);
/** Where a development build looks for its server. */
const usualServer = 8420;
const server = Number(process.env.SERVER_PORT ?? usualServer);

await mustBeFree(page, 'PORT');
await mustBeFree(server, 'SERVER_PORT');
await import('./generate.mjs');

const children = [
  start('npx', ['tsx', 'watch', '--clear-screen=false', 'server/main.ts', '--port', `${server}`]),
  start('npx', ['ng', 'serve', '--host', '127.0.0.1', '--port', `${page}`]),
];
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => stop(0));
for (const folder of ['components/src', 'theme']) watch(root + folder, { recursive: true }, generateSoon());

await answering(`http://127.0.0.1:${page}/`);
process.stdout.write(`
  The application   http://127.0.0.1:${page}/${server === usualServer ? '' : linkTo(server)}
  Log in as         R17, or L17 for a driver's day, password "demo"
  Its components    http://127.0.0.1:${page}/#/gallery
  The server        http://127.0.0.1:${server}/__demo

`);

/** Whatever else answers there would pass for the application, or for its server. */
async function mustBeFree(port, variable) {
  const trial = createServer().listen(port, '127.0.0.1');
  try {
    await once(trial, 'listening');
    trial.close();
  } catch {
    process.stderr.write(`Port ${port} is taken. Choose another one: ${variable}=${port + 1} npm start\n`);
    process.exit(1);
  }
}

/** In a group of its own, since the command starts the real server as a child of its own. */
function start(command, words) {
  const child = spawn(command, words, { cwd: root, stdio: 'inherit', detached: true });
  child.on('exit', (code) => stop(code ?? 1));
  return child;
}

function stop(code) {
  for (const { pid, exitCode, signalCode } of children)
    if (exitCode === null && signalCode === null) process.kill(-pid);
  process.exit(code);
}

function generateSoon() {
  let waiting;
  return (_event, file) => {
    // Written by the build itself: each would start the next one.
    if (/components\.d\.ts$|\.generated\.ts$/.test(file ?? '')) return;
    clearTimeout(waiting);
    waiting = setTimeout(() => spawn('node', ['scripts/generate.mjs'], { cwd: root, stdio: 'inherit' }), 200);
  };
}

/** Tells the application of another server. */
function linkTo(port) {
  return `#${btoa(`appsettings?Server=127.0.0.1&Port=${port}&FMExtID=R17&SSL=0`)}`;
}

async function answering(address) {
  for (;;) {
    try {
      await fetch(address);
      return;
    } catch {
      await new Promise((resolve) => setTimeout(resolve, 300));
    }
  }
}
