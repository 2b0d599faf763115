import { InjectionToken, type Type } from '@angular/core';
import type { HostedScreen } from './activity-announcement';

/** A screen that workflows can name; its code is loaded when it is first needed. */
export interface DynamicComponentManifest {
  /** The name in the workflow: the `impl` of a user task or of a call activity. */
  readonly componentId: string;
  /** Without the layout of the workflow it is an empty page. */
  readonly isDrawn?: boolean;
  readonly loadComponent: () => Promise<Type<HostedScreen>>;
}

/** The table of all screens; the shell provides it. */
export const DYNAMIC_COMPONENT_MANIFESTS = new InjectionToken<readonly DynamicComponentManifest[]>(
  'DYNAMIC_COMPONENT_MANIFESTS',
);
