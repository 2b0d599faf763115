import type { BuildEnvironment } from './build-environment.type';
import { releaseEnvironment } from './build-environment.release';

/** The development build talks to the stand-in server; the production build puts its own file in this place. */
export const buildEnvironment: BuildEnvironment = {
  ...releaseEnvironment,
  production: false,
  isLivePreviewBuild: true,
  serverUrl: 'http://127.0.0.1:8420',
};
