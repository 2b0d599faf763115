import { ChangeDetectionStrategy, Component, computed, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonModal } from '@ionic/angular/ion-modal';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { createSelector, Store } from '@ngxs/store';
import { selectActivityView, selectLastUserActivity } from '../../state/oxel/activity.selectors';
import {
  selectCurrentOverlayActivity,
  selectCurrentOverlayProcess,
} from '../../state/oxel/overlay.selectors';
import { selectOxelState } from '../../state/oxel/oxel.selectors';
import { waitsForEvent } from '../definitions/waiting-step';
import { ActivityLoaderComponent } from './activity-loader.component';
import { selectSignalFor } from './select-signal-for';

const selectOverlayGuid = createSelector([selectOxelState], (state) => state.currentOverlayProcess ?? '');

/**
 * Shows the steps of a process that a push message started, over the page and whatever the technician does there.
 * It goes when the process ends or waits for an event, not before.
 */
@Component({
  selector: 'oxel-overlay-process',
  imports: [ActivityLoaderComponent, IonContent, IonHeader, IonModal, IonToolbar],
  template: `
    <ion-modal [attr.aria-label]="title()" [isOpen]="activity() !== null" [backdropDismiss]="false">
      <ng-template>
        <ion-header>
          <ion-toolbar>
            <oxel-title>{{ title() }}</oxel-title>
          </ion-toolbar>
        </ion-header>
        <ion-content [scrollX]="false" [scrollY]="false">
          <oxel-activity-loader [activityInstance]="activity()" [parentGuid]="guid()" />
        </ion-content>
      </ng-template>
    </ion-modal>
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OverlayProcessComponent {
  private readonly store = inject(Store);

  protected readonly guid = this.store.selectSignal(selectOverlayGuid);
  private readonly lastUserActivity = selectSignalFor(this.store, this.guid, (guid) =>
    selectLastUserActivity(guid),
  );
  private readonly step = this.store.selectSignal(selectCurrentOverlayActivity);
  /** Nothing for a process that shows no screen of its own, such as an alert alone. */
  protected readonly activity = computed(() =>
    this.guid() && !waitsForEvent(this.step()) ? this.lastUserActivity() : null,
  );

  private readonly process = this.store.selectSignal(selectCurrentOverlayProcess);
  private readonly view = selectSignalFor(this.store, this.activity, (activity) =>
    selectActivityView(activity?.guid ?? ''),
  );
  /** What the process calls itself, or else the name of its step. */
  protected readonly title = computed(() => this.process()?.title || this.view()?.name || '');
}
