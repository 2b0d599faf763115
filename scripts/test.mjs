/** Runs everything that must hold, to the end, and closes with one count over all of it. */
import { spawnSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));
/**
 * A new folder for each run, so that a report left by an earlier run is never read as one of this
 * run.
 */
const reports = mkdtempSync(join(tmpdir(), 'oxel-test-'));
const report = (name) => join(reports, `${name}.json`);

/** A check without tests of its own counts as one. */
const check = (name, ...command) => {
  const passed = run(name, command) === 0;
  return { name, passed: passed ? 1 : 0, failed: passed ? 0 : 1 };
};

/** A runner that ends badly without a failed test has failed all the same: it may not have come to its tests. */
const suite = (name, read, command, env) => {
  const status = run(name, command, env);
  const { passed, failed } = readReport(report(name), read);
  // Exit status 1 with 40 passed and 0 failed gives 1 failed; with 3 failed it stays 3. A run in
  // which nothing passed counts as failed too, even with status 0.
  return { name, passed, failed: status !== 0 || passed === 0 ? Math.max(failed, 1) : failed };
};

const vitest = ({ numPassedTests, numFailedTests }) => ({ passed: numPassedTests, failed: numFailedTests });
/**
 * A test that passed on a later try counts as passed; skipped ones are in neither number.
 */
const playwright = ({ stats }) => ({ passed: stats.expected + stats.flaky, failed: stats.unexpected });

/**
 * The steps run one after the other, as `run` waits for each command, and a failed one does not
 * keep the next from running.
 */
const results = [
  check('lint', 'npm', 'run', '--silent', 'lint'),
  check('types', 'npm', 'run', '--silent', 'types'),
  suite('unit', vitest, [
    'node',
    'scripts/unit.mjs',
    '--reporters=default',
    '--reporters=json',
    `--output-file=${report('unit')}`,
  ]),
  suite('unit-node', vitest, [
    'npm',
    'run',
    '--silent',
    'unit:node',
    '--',
    '--reporter=default',
    '--reporter=json',
    `--outputFile=${report('unit-node')}`,
  ]),
  check('build', 'npm', 'run', '--silent', 'build'),
  suite('trials', playwright, ['npm', 'run', '--silent', 'trials', '--', '--reporter=list,json'], {
    PLAYWRIGHT_JSON_OUTPUT_NAME: report('trials'),
  }),
];
// The suites have read their reports while `results` was built, so the folder can go now.
rmSync(reports, { recursive: true });

const sum = (field) => results.reduce((total, result) => total + result[field], 0);
say('\n');
for (const { name, passed, failed } of results)
  say(`${failed ? '✗' : '✓'} ${name}: ${passed} passed, ${failed} failed\n`);
say(`\n${sum('passed')} passed, ${sum('failed')} failed\n`);
process.exitCode = sum('failed') ? 1 : 0;

/**
 * Gives null when the command could not start or was ended by a signal. Callers compare with 0, so
 * that counts as failed.
 */
function run(name, [command, ...words], env = {}) {
  say(`\n— ${name}\n`);
  return spawnSync(command, words, { cwd: root, stdio: 'inherit', env: { ...process.env, ...env } }).status;
}

/**
 * `read` is called inside the try: a report that is missing, is no JSON or lacks `stats` ends as
 * one failed test instead of stopping the whole run.
 */
function readReport(file, read) {
  try {
    return read(JSON.parse(readFileSync(file, 'utf8')));
  } catch (error) {
    say(`No report of this run: ${error.message}\n`);
    return { passed: 0, failed: 1 };
  }
}

function say(text) {
  process.stdout.write(text);
}
