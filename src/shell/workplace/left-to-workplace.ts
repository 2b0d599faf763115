import { inject, type Provider, type ProviderToken } from '@angular/core';
import { DYNAMIC_COMPONENT_MANIFESTS } from '../../engine/hosting/dynamic-component-manifest';
import { SERVICE_TASK_MANIFESTS } from '../../engine/service-tasks/service-task-manifest';
import { PortraitLock } from '../../engine/state/portrait-lock';
import { ANSWER_HANDLERS } from '../../sync/answers/answer-handler';
import { DeviceLock } from '../../sync/answers/device-lock';
import { WorkCompanions } from '../../sync/authentication/work-companion';
import { WorkflowLoading } from '../../sync/authentication/workflow-loading';
import { EnteredWork } from '../../sync/data/entered-work';
import { Workplace } from './workplace';

const declaredAbove: readonly ProviderToken<unknown>[] = [
  ANSWER_HANDLERS,
  DeviceLock,
  DYNAMIC_COMPONENT_MANIFESTS,
  EnteredWork,
  PortraitLock,
  SERVICE_TASK_MANIFESTS,
  WorkCompanions,
  WorkflowLoading,
];

/**
 * What folders further up declare and lower ones provide. Whoever asks for one of these is at work by then: their code
 * stands with `workplaceProviders`, out of the way of the first page.
 */
export const leftToWorkplace: readonly Provider[] = declaredAbove.map((token) => ({
  provide: token,
  useFactory: () => inject(Workplace).get(token),
}));
