import type { BuildEnvironment } from './build-environment.type';
import { releaseEnvironment } from './build-environment.release';

export const buildEnvironment: BuildEnvironment = releaseEnvironment;
