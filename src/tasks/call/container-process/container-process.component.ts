import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ActivityLoaderComponent } from '../../../engine/hosting/activity-loader.component';
import { SubProcessBaseComponent } from '../../../engine/hosting/sub-process-base.component';

/** Shows the steps of any other process, one at a time. */
@Component({
  selector: 'oxel-container-process',
  imports: [ActivityLoaderComponent],
  template: `<oxel-activity-loader [activityInstance]="currentUserActivity()" [parentGuid]="guid()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContainerProcessComponent extends SubProcessBaseComponent {}
