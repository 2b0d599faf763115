/**
 * Joins what the workplace loads in any case to one file, and the small parts that its screens share to another. The
 * build keeps each part that two screens need in a file of its own: it can't know that the workplace opens before them.
 * Should a new build tool not bear this, leave it out: the application works without, only the first login takes longer.
 */
import { execFileSync } from 'node:child_process';
import { readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import { fileURLToPath } from 'node:url';
import { rolldown } from 'rolldown';

/** The first page and what draws it, which wait for nothing else: web components, the kit's parts and the plugins'. */
const firstPage = ['main', 'login.page', '.+.entry', 'p', 'web'];
const workplace = ['open-workplace', 'login-procedure', 'root-process.page'];
/** In bytes: asking for it takes longer than loading it. */
const smallFile = 3000;

const root = fileURLToPath(new URL('..', import.meta.url));
const folder = `${root}dist/`;
const files = readdirSync(folder)
  .filter((name) => name.endsWith('.js'))
  .map((name) => folder + name);
const main = files.find((file) => basename(file).startsWith('main-'));
let joined;

const bundle = await rolldown({ input: main, preserveEntrySignatures: 'allow-extension' });
const { output } = await bundle.generate({
  minify: { mangle: false, compress: false },
  entryFileNames: 'main-[hash].js',
  chunkFileNames: 'chunk-[hash].js',
  codeSplitting: {
    includeDependenciesRecursively: false,
    groups: [{ name: (file, graph) => (joined ??= findJoined(graph)).get(file) }],
  },
});
const parts = new Set(output.flatMap(({ moduleIds }) => moduleIds));
for (const file of files) if (parts.has(file)) rmSync(file);
for (const { fileName, code } of output) writeFileSync(folder + fileName, code);

const index = `${folder}index.html`;
const entry = output.find(({ isEntry }) => isEntry).fileName;
writeFileSync(index, readFileSync(index, 'utf8').replaceAll(basename(main), entry));
// The list of what is kept for offline use.
execFileSync('npx', ['ngsw-config', 'dist', 'ngsw-config.json', './'], { cwd: root, stdio: 'inherit' });

/** From files to the name of what they are joined to. */
function findJoined(graph) {
  const groups = new Map();
  const importsOf = (file) => graph.getModuleInfo(file)?.importedIds ?? [];
  const load = (group) => (file) => {
    if (groups.has(file)) return;
    groups.set(file, group);
    importsOf(file).forEach(load(group));
  };
  firstPage.flatMap(filesCalled).forEach(load(undefined));
  workplace.flatMap(filesCalled).forEach(load('workplace'));

  const shared = files.filter((file) => {
    const part = graph.getModuleInfo(file);
    const isSmall = part?.dynamicImporters.length === 0 && part.code.length < smallFile;
    // What is drawn belongs to its area.
    return isSmall && !part.code.includes('ɵcmp');
  });
  // Only what brings no other file along.
  const isDue = (file) => !groups.has(file) && importsOf(file).every((other) => groups.has(other));
  for (let due; (due = shared.filter(isDue)).length;) due.forEach((file) => groups.set(file, 'shared'));
  return groups;
}

/** Somebody may have renamed their sources. */
function filesCalled(name) {
  const called = new RegExp(`^${name}-`);
  const found = files.filter((file) => called.test(basename(file)));
  if (!found.length) throw new Error(`The build has left no file called "${name}".`);
  return found;
}
