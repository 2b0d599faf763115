import { inject, Injectable } from '@angular/core';
import { hasMessage } from '../../../core/utility/values/has-message';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { escapeMarkup } from '../../../platform/dialogs/markup';
import { type CurrentActivity, selectTaskOutputFor } from '../../../state/oxel/activity.selectors';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import { FileLogService } from '../../../storage/log/file-log.service';

interface GlobalOverlayConfigs {
  readonly title?: WorkflowText;
  readonly text?: WorkflowText;
}

interface Notice {
  readonly header: string;
  readonly message: string;
}

/** Shows a message that the technician has to confirm before the workflow goes on. */
@Injectable({ providedIn: 'root' })
export class GlobalOverlayService extends ServiceTaskBase {
  private readonly interpolation = inject(InterpolationService);
  private readonly alerts = inject(AlertService);
  private readonly logFile = inject(FileLogService);

  async run(guid: string, parentGuid: string, { configs }: CurrentActivity): Promise<void> {
    const notice = this.ownNotice(parentGuid, configs ?? {}) ?? this.receivedNotice(parentGuid);
    if (notice) return this.show(notice, () => this.finishTask(guid));
    this.logFile.writeLogMessage('Missing Notification Data.');
    this.finishTask(guid);
  }

  private ownNotice(parentGuid: string, { title, text }: GlobalOverlayConfigs): Notice | null {
    const message = this.interpolation.getCustomTextValue(text, { parentGuid });
    return message ? { header: this.interpolation.getCustomTextValue(title, { parentGuid }), message } : null;
  }

  /** What the push message said that started the process. */
  private receivedNotice(parentGuid: string): Notice | null {
    const output = this.store.selectSnapshot(selectTaskOutputFor(parentGuid));
    return hasMessage(output) ? { header: '', message: String(output.message ?? '') } : null;
  }

  private show({ header, message }: Notice, confirmed: () => void): Promise<void> {
    const buttons = this.alerts.getDefaultAlertButton();
    const options = { header, message: escapeMarkup(message), buttons, backdropDismiss: false };
    return this.alerts.showAlertWithOptions(options, ({ role }) => {
      // A logout closes it as well, and nobody has read it then.
      if (role) confirmed();
    });
  }
}
