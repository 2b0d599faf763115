import { inject, Injectable } from '@angular/core';
import { BpmnEventStreamInitializer } from '../../engine/events/bpmn-event-stream-initializer';
import { PushNotificationService } from '../../engine/push/push-notification.service';
import { ServiceTaskFactory } from '../../engine/service-tasks/service-task-factory';
import '../../platform/plugins/background-timer/background-timer';
import { ResponseService } from '../../sync/answers/response.service';
import { AttachmentService } from '../../sync/attachments/attachment.service';
import { ConnectivityStateService } from '../../sync/connectivity/connectivity-state.service';
import { BackgroundTrackingService } from '../../sync/tracking/background-tracking.service';
import { Companions } from './companions';

/** Sets going what runs beside the screens, for as long as the application does. */
@Injectable({ providedIn: 'root' })
export class ServiceInitializer {
  private readonly companions = inject(Companions);
  private readonly serviceTasks = inject(ServiceTaskFactory);
  private readonly push = inject(PushNotificationService);
  private readonly events = inject(BpmnEventStreamInitializer);
  private readonly responseService = inject(ResponseService);
  private readonly connectivity = inject(ConnectivityStateService);
  private readonly tracking = inject(BackgroundTrackingService);
  private readonly attachments = inject(AttachmentService);

  initAll(): void {
    void this.companions.initTimerServices();
    this.serviceTasks.registerServiceActionListener();
    void this.push.register();
    this.events.init();
    void this.responseService.registerResponseHandler();
    this.connectivity.init();
    this.tracking.init();
    this.attachments.observeFileDirectory();
  }
}
