import { ChangeDetectionStrategy, Component, effect, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Actions, ofActionDispatched } from '@ngxs/store';
import { filter } from 'rxjs';
import { ActivityLoaderComponent } from '../../../engine/hosting/activity-loader.component';
import { SubProcessBaseComponent } from '../../../engine/hosting/sub-process-base.component';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { SetProcessTitle } from '../../../state/oxel/oxel-engine.actions';
import { TourRequestError } from '../../../sync/answers/request-error.actions';
import { WebServiceResultCode } from '../../../sync/messages/web-service-result-code';

/** Shows the steps of a tour, one at a time. */
@Component({
  selector: 'oxel-tour-process',
  imports: [ActivityLoaderComponent],
  template: `<oxel-activity-loader [activityInstance]="currentUserActivity()" [parentGuid]="guid()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TourProcessComponent extends SubProcessBaseComponent {
  private readonly localization = inject(LocalizationService);
  private readonly alerts = inject(AlertService);
  private readonly language = toSignal(this.localization.translationChanged);

  constructor() {
    super();
    effect(() => {
      this.language();
      const title = this.localization.translate('global_label_tour');
      if (this.guid()) this.store.dispatch(new SetProcessTitle(this.guid(), title));
    });
    inject(Actions)
      .pipe(
        ofActionDispatched(TourRequestError),
        filter(({ errCode }) => Number(errCode) === WebServiceResultCode.WorkerHasAbsence),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.alerts.alert('callprocess_taskerror_workerabsence'));
  }
}
