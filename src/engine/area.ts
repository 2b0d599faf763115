import type { Type } from '@angular/core';
import type { AnswerHandlerLoaders } from '../sync/answers/answer-handler';
import type { WorkCompanion } from '../sync/authentication/work-companion';
import type { HostedScreen } from './hosting/activity-announcement';
import type { ServiceTaskBase } from './service-tasks/service-task-base';

type Loader<Loaded> = () => Promise<Type<Loaded>>;

/**
 * Everything that one area of a technician's work brings to the application. The shell joins the areas; the code of
 * each is loaded when it is first needed.
 */
export interface Area {
  /** By the names that workflows give them: the `impl` of a user task or of a call activity. */
  readonly screens?: Readonly<Record<string, Loader<HostedScreen>>>;
  /** Screens that the workflow draws: without its layout they are empty pages. */
  readonly drawnScreens?: Readonly<Record<string, Loader<HostedScreen>>>;
  /** By the names that workflows give them: the `impl` of a service task, in small letters. */
  readonly operations?: Readonly<Record<string, Loader<ServiceTaskBase>>>;
  /** What the area does with the answers to its own requests. */
  readonly answers?: AnswerHandlerLoaders;
  /** What starts with the work and is forgotten when the technician leaves, in this order. */
  readonly companions?: readonly Loader<WorkCompanion>[];
}
