import { StateToken } from '@ngxs/store';
import type { RootElements } from './definitions/workflow-definitions';
import type { Instances } from './instances';

/** Everything the workflow engine knows, kept across restarts under the key "oxel". */
export interface OxelEngineStateModel {
  readonly instances: Instances;
  readonly definitions: { readonly rootElements: RootElements };
  /** Number and version of the workflow in use; 0 while there is none. */
  readonly workflow: { readonly No: number; readonly Version: number };
  /** The running root process. */
  readonly currentProcess?: string;
  /** The process that a push message started, while it runs beside the day. */
  readonly currentOverlayProcess?: string;
  /** The entity types that the workflow needs. */
  readonly registeredEntities: readonly string[];
  readonly eventSubscriptions: Readonly<Record<string, never>>;
}

export const OxelStateToken = new StateToken<OxelEngineStateModel>('oxel');

export const oxelEngineDefaults: OxelEngineStateModel = {
  instances: {},
  definitions: { rootElements: {} },
  workflow: { No: 0, Version: 0 },
  currentProcess: undefined,
  currentOverlayProcess: undefined,
  registeredEntities: [],
  eventSubscriptions: {},
};
