/** Makes what the build needs and nobody edits: the theme's properties, the grammar, the push worker and the web components. */
import { execFileSync } from 'node:child_process';
import { existsSync, readdirSync, statSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));

await import('./generate-sources.mjs');
await import('./push-worker.mjs');

// The components take some of the application's own sources along, such as how it reads numbers.
const sources = ['components/src', 'src/core', 'src/platform'];
if (Math.max(...sources.map(newest)) > newest('components/dist')) {
  execFileSync('npm', ['run', 'build', '--silent', '--workspace', 'components'], {
    cwd: root,
    stdio: 'inherit',
  });
}

function newest(folder) {
  if (!existsSync(`${root}${folder}`)) return 0;
  const files = readdirSync(`${root}${folder}`, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile() && entry.name !== 'components.d.ts')
    .map((entry) => statSync(`${entry.parentPath}/${entry.name}`).mtimeMs);
  return Math.max(0, ...files);
}
