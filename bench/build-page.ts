import { execFileSync } from 'node:child_process';
import { join } from 'node:path';

/** Builds a page of a comparison's own as the application is built, and gives its folder. */
export function buildPage(page: string, outputPath: string): string {
  const options = {
    configuration: 'development',
    optimization: 'true',
    browser: `${page}/main.ts`,
    index: `${page}/index.html`,
    'ts-config': `${page}/tsconfig.json`,
    'output-path': outputPath,
  };
  const words = Object.entries(options).map(([name, value]) => `--${name}=${value}`);
  execFileSync('npx', ['ng', 'build', ...words], { stdio: ['ignore', 'ignore', 'inherit'] });
  return join(outputPath, 'browser');
}
