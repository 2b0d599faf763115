import { type AbstractType, inject, type Provider } from '@angular/core';
import { PortraitLock } from '../../engine/state/portrait-lock';
import { AnswerHandlers } from '../../sync/answers/answer-handler';
import { DeviceLock } from '../../sync/answers/device-lock';
import { TimerStart } from '../../sync/authentication/timer-start';
import { WorkflowLoading } from '../../sync/authentication/workflow-loading';
import { Workplace } from './workplace';

const declaredAbove: readonly AbstractType<object>[] = [
  DeviceLock,
  PortraitLock,
  TimerStart,
  WorkflowLoading,
];

/**
 * What rooms further up declare and lower ones provide. Whoever asks for one of these is at work by then: their code
 * stands with `workplaceProviders`, out of the way of the first page.
 */
export const leftToWorkplace: readonly Provider[] = [
  ...declaredAbove.map((token) => ({ provide: token, useFactory: () => inject(Workplace).get(token) })),
  { provide: AnswerHandlers, useFactory: () => inject(Workplace).get(AnswerHandlers, []) },
];
