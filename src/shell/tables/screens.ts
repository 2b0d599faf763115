import type { DynamicComponentManifest } from '../../engine/hosting/dynamic-component-manifest';

/** Every screen that a workflow can name. */
export const screens: readonly DynamicComponentManifest[] = [];
