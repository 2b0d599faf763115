import { InjectionToken, type Type } from '@angular/core';
import type { ServiceTaskBase } from './service-task-base';

/** An operation that workflows can name; its code is loaded when it is first needed. */
export interface ServiceTaskManifest {
  /** The name in the workflow: the `impl` of a service task, in small letters. */
  readonly impl: string;
  readonly loadService: () => Promise<Type<ServiceTaskBase>>;
}

/** The table of all operations; the shell provides it. */
export const SERVICE_TASK_MANIFESTS = new InjectionToken<readonly ServiceTaskManifest[]>(
  'SERVICE_TASK_MANIFESTS',
);
