import { inject, Injectable, Injector } from '@angular/core';
import { giveWay } from '../../core/utility/functions/give-way';
import { DeadEndsService } from '../../engine/dead-ends.service';
import { BpmnEventStreamInitializer } from '../../engine/events/bpmn-event-stream-initializer';
import { PushNotificationService } from '../../engine/push/push-notification.service';
import { WorkflowLanguage } from '../../engine/loader/workflow-language';
import { ServiceTaskFactory } from '../../engine/service-tasks/service-task-factory';
import '../../platform/plugins/background-timer/background-timer';
import { ResponseService } from '../../sync/answers/response.service';
import { AttachmentService } from '../../sync/attachments/attachment.service';
import { ConnectivityStateService } from '../../sync/connectivity/connectivity-state.service';
import { BackgroundTrackingService } from '../../sync/tracking/background-tracking.service';
import { UnreadableAmountsService } from '../../widgets/forms/unreadable-amounts.service';
import { Companions } from './companions';

/** Each is made only when it is its turn. */
const starts: readonly ((injector: Injector) => void)[] = [
  (injector) => void injector.get(Companions).initTimerServices(),
  (injector) => injector.get(DeadEndsService).observe(),
  (injector) => injector.get(ServiceTaskFactory).registerServiceActionListener(),
  (injector) => void injector.get(PushNotificationService).register(),
  (injector) => injector.get(BpmnEventStreamInitializer).init(),
  (injector) => void injector.get(ResponseService).registerResponseHandler(),
  (injector) => injector.get(ConnectivityStateService).init(),
  (injector) => injector.get(BackgroundTrackingService).init(),
  (injector) => injector.get(AttachmentService).observeFileDirectory(),
  (injector) => injector.get(WorkflowLanguage).follow(),
  (injector) => injector.get(UnreadableAmountsService).observe(),
];

/** Sets going what runs beside the screens, for as long as the application does. */
@Injectable({ providedIn: 'root' })
export class ServiceInitializer {
  private readonly injector = inject(Injector);

  /** In small pieces: the technician may be typing his name meanwhile. */
  async initAll(): Promise<void> {
    for (const start of starts) {
      await giveWay();
      start(this.injector);
    }
  }
}
