import type { Config } from '@stencil/core';

export const config: Config = {
  namespace: 'oxel',
  outputTargets: [{ type: 'dist', esmLoaderPath: '../loader' }],
  globalScript: 'src/global/mode.ts',
  globalStyle: 'src/global/every-component.css',
  extras: { enableImportInjection: true },
  enableCache: true,
  // The application bundles the control kit and the icons, so that both draw with one and the same copy.
  rollupConfig: { inputOptions: { external: [/^@ionic\/core/, /^ionicons/] } },
};
