import type { Config } from '@stencil/core';

export const config: Config = {
  namespace: 'oxel',
  outputTargets: [{ type: 'dist', esmLoaderPath: '../loader' }],
  extras: { enableImportInjection: true },
  enableCache: true,
};
