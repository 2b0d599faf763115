/*
 * Hosts the current user step through the activity loader. As soon as the process has a guid, it
 * also takes the number of the active resource and dispatches it as the active "Engineer" entity.
 */
import { ChangeDetectionStrategy, Component, effect, inject, untracked } from '@angular/core';
import { ActivityLoaderComponent } from '../../../engine/hosting/activity-loader.component';
import { SubProcessBaseComponent } from '../../../engine/hosting/sub-process-base.component';
import { SetActive } from '../../../state/entities/entities.actions';
import { ActiveResourceService } from '../../../sync/resource/active-resource.service';

/** Shows the steps by which a technician takes over a call that nobody has, one at a time. */
@Component({
  selector: 'oxel-call-pool-process',
  imports: [ActivityLoaderComponent],
  template: `<oxel-activity-loader [activityInstance]="currentUserActivity()" [parentGuid]="guid()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallPoolProcessComponent extends SubProcessBaseComponent {
  private readonly resources = inject(ActiveResourceService);

  constructor() {
    super();
    // Only the guid is tracked. Signals read while setting the engineer stay out of the
    // dependencies, so the dispatch follows the guid and no other state.
    effect(() => {
      if (this.guid()) untracked(() => this.setActiveResourceAsEngineer());
    });
  }

  private setActiveResourceAsEngineer(): void {
    const nr = this.resources.getActiveResourceNr();
    // Compared with null, so a number of 0 would still be set.
    if (nr !== null) this.store.dispatch(new SetActive('Engineer', nr));
  }
}
