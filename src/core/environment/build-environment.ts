import type { BuildEnvironment } from './build-environment.type';
import { releaseEnvironment } from './build-environment.release';

/** The development build; the production build puts `build-environment.production.ts` in its place. */
export const buildEnvironment: BuildEnvironment = { ...releaseEnvironment, production: false };
