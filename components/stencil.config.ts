import type { Config } from '@stencil/core';

export const config: Config = {
  namespace: 'oxel',
  // Nobody builds on the collection, and it would put what comes from the application among these sources.
  outputTargets: [{ type: 'dist', esmLoaderPath: '../loader', collectionDir: null }],
  globalScript: 'src/global/mode.ts',
  globalStyle: 'src/global/every-component.css',
  extras: { enableImportInjection: true },
  enableCache: true,
  // Whoever shows a stop of a tour needs all three.
  bundles: [{ components: ['oxel-dot', 'oxel-map', 'oxel-map-container'] }],
  env: { mapAttribution: process.env['MAP_ATTRIBUTION'] ?? 'KVX' },
  // The application bundles the libraries, so that both use one and the same copy.
  rollupConfig: { inputOptions: { external: [/^@ionic\/core/, /^ionicons/, /^leaflet/, /^zxing-wasm/] } },
};
