import { createEnvironmentInjector, type EnvironmentInjector, type Provider } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { firstValueFrom, merge, timer } from 'rxjs';
import { WorkflowLoader } from '../../engine/loader/workflow-loader';
import { OxelEngineState } from '../../engine/state/oxel-engine.state';
import { PortraitLock } from '../../engine/state/portrait-lock';
import { DeviceService } from '../../platform/device/device.service';
import { DatabaseService } from '../../storage/database.service';
import { DeviceLock } from '../../sync/answers/device-lock';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { TimerStart } from '../../sync/authentication/timer-start';
import { WorkflowLoading } from '../../sync/authentication/workflow-loading';
import { DeviceLockAlert } from './device-lock-alert';
import { ServiceInitializer } from './service-initializer';

/** Behind a database that answers nothing at all, the screens show without their records. */
const patienceWithDatabase = 10_000;

/** The code of what `leftToWorkplace` names, and the handlers of answers. */
const workplaceProviders: Provider[] = [
  { provide: DeviceLock, useExisting: DeviceLockAlert },
  { provide: PortraitLock, useExisting: DeviceService },
  { provide: TimerStart, useExisting: ServiceInitializer },
  { provide: WorkflowLoading, useExisting: WorkflowLoader },
];

export function createWorkplace(root: EnvironmentInjector): EnvironmentInjector {
  return createEnvironmentInjector(workplaceProviders, root, 'workplace');
}

export async function startWork(workplace: EnvironmentInjector): Promise<void> {
  const { appStarted } = workplace.get(DatabaseService);
  // The engine's state loads the stored records as soon as it stands.
  createEnvironmentInjector([provideStates([OxelEngineState])], workplace);
  workplace.get(LoginSubject).checkLogin();
  await firstValueFrom(merge(appStarted, timer(patienceWithDatabase)));
  workplace.get(ServiceInitializer).initAll();
}
