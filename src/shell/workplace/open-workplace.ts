import { createEnvironmentInjector, type EnvironmentInjector, type Provider } from '@angular/core';
import { provideStates, Store } from '@ngxs/store';
import { firstValueFrom } from 'rxjs';
import { delay } from '../../core/utility/functions/functions';
import { giveWay } from '../../core/utility/functions/give-way';
import { DYNAMIC_COMPONENT_MANIFESTS } from '../../engine/hosting/dynamic-component-manifest';
import { WorkflowLoader } from '../../engine/loader/workflow-loader';
import { WaitingMessages } from '../../engine/push/waiting-messages';
import { SERVICE_TASK_MANIFESTS } from '../../engine/service-tasks/service-task-manifest';
import { OxelEngineState } from '../../engine/state/oxel-engine.state';
import { PortraitLock } from '../../engine/state/portrait-lock';
import { TaskOutputsService } from '../../engine/state/task-outputs.service';
import { AlertService } from '../../platform/dialogs/alert.service';
import { DeviceService } from '../../platform/device/device.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { selectApp } from '../../state/app/app.selectors';
import { CallProcessState } from '../../state/call-process/call-process.state';
import { DatabaseService } from '../../storage/database.service';
import { FileLogService } from '../../storage/log/file-log.service';
import { ANSWER_HANDLERS } from '../../sync/answers/answer-handler';
import { DeviceLock } from '../../sync/answers/device-lock';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { WorkCompanions } from '../../sync/authentication/work-companion';
import { WorkflowLoading } from '../../sync/authentication/workflow-loading';
import { EnteredWork } from '../../sync/data/entered-work';
import { RemovedProcessService } from '../../sync/data/removed-process.service';
import { UnsentEntriesService } from '../../tasks/call/ending/unsent-entries.service';
import { answerHandlers, screens, serviceTasks } from '../areas/joined-areas';
import { Companions } from './companions';
import { DeviceLockAlert } from './device-lock-alert';
import { ServiceInitializer } from './service-initializer';
import { UrgentWork } from './urgent-work';

/** Behind a database that answers nothing at all, the screens show without their records. */
const patienceWithDatabase = 10_000;

/** The code of what `leftToWorkplace` names. */
const workplaceProviders: Provider[] = [
  { provide: ANSWER_HANDLERS, useValue: answerHandlers },
  { provide: DeviceLock, useExisting: DeviceLockAlert },
  { provide: DYNAMIC_COMPONENT_MANIFESTS, useValue: screens },
  { provide: EnteredWork, useExisting: UnsentEntriesService },
  { provide: PortraitLock, useExisting: DeviceService },
  { provide: SERVICE_TASK_MANIFESTS, useValue: serviceTasks },
  { provide: WorkCompanions, useExisting: Companions },
  { provide: WorkflowLoading, useExisting: WorkflowLoader },
];

export function createWorkplace(root: EnvironmentInjector): EnvironmentInjector {
  return createEnvironmentInjector(workplaceProviders, root, 'workplace');
}

export async function startWork(workplace: EnvironmentInjector): Promise<void> {
  // The engine's state loads the stored records as soon as it stands.
  createEnvironmentInjector([provideStates([CallProcessState, OxelEngineState])], workplace);
  // Before anything is asked or told: that is not to be covered.
  workplace.get(UrgentWork).follow();
  await giveWay();
  workplace.get(LoginSubject).checkLogin();
  const stored = Promise.all([tellMissingRecords(workplace), restoreHalfDone(workplace)]);
  await Promise.race([stored, delay(patienceWithDatabase)]);
  await closeLockedDevice(workplace);
  await workplace.get(ServiceInitializer).initAll();
}

/** Without a word the technician would take an empty tour for a day without calls, and a call that is gone for his. */
async function tellMissingRecords(workplace: EnvironmentInjector): Promise<void> {
  const areRecordsThere = await firstValueFrom(workplace.get(DatabaseService).appStarted);
  // The catalogue may still be on its way.
  const localization = workplace.get(LocalizationService);
  await localization.setLanguage(
    workplace.get(Store).selectSnapshot(selectApp.language) || localization.getLanguage(),
  );
  if (areRecordsThere) workplace.get(RemovedProcessService).finishProcessesWithoutRecord();
  else void workplace.get(AlertService).alert('login_page_dataloaderror');
}

async function restoreHalfDone(workplace: EnvironmentInjector): Promise<void> {
  try {
    await Promise.all([
      workplace.get(TaskOutputsService).restore(),
      workplace.get(WaitingMessages).restore(),
    ]);
  } catch (error) {
    workplace.get(FileLogService).writeLogError(error, 'restoring what is half done failed');
  }
}

async function closeLockedDevice(workplace: EnvironmentInjector): Promise<void> {
  try {
    await workplace.get(DeviceLockAlert).followRefusals();
  } catch (error) {
    workplace.get(FileLogService).writeLogError(error, 'a locked device could not be closed');
  }
}
