import { inject, Injectable } from '@angular/core';
import { hasMessage } from '../../../core/utility/values/has-message';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { AppSettingsService } from '../../../platform/settings/app-settings.service';
import { type CurrentActivity, selectTaskOutputFor } from '../../../state/oxel/activity.selectors';
import { ConfirmNotificationRequest } from '../../../sync/messages/account/confirm-notification';
import { RequestService } from '../../../sync/queue/request.service';

/** Tells the server that its message was read. */
@Injectable({ providedIn: 'root' })
export class ConfirmNotificationService extends ServiceTaskBase {
  private readonly appSettings = inject(AppSettingsService);
  private readonly request = inject(RequestService);

  async run(_guid: string, parentGuid: string, task: CurrentActivity): Promise<void> {
    const output = this.store.selectSnapshot(selectTaskOutputFor(parentGuid));
    const Message = hasMessage(output) ? String(output.message ?? '') : '';
    const UserId = this.appSettings.activeResourceId;
    await this.reportAndFinish(task, () =>
      this.request.addRequest(new ConfirmNotificationRequest({ UserId, Message })),
    );
  }
}
