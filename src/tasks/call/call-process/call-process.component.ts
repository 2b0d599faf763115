/*
 * Lays out the user steps of a call with all but the current one inert, and runs the followers
 * that belong to the call. The constructor turns guid and configs into a stream; for each new
 * process switchMap drops the followers of the one before and starts title, payment total and
 * error handling together. They run only while the guid of the process is among the active
 * instances.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { map, merge, switchMap } from 'rxjs';
import { activeWhile } from '../../../core/utility/functions/streams';
import { ActivityLoaderComponent } from '../../../engine/hosting/activity-loader.component';
import { SubProcessBaseComponent } from '../../../engine/hosting/sub-process-base.component';
import { selectActiveInstanceGuids } from '../../../state/oxel/oxel.selectors';
import { CallErrorHandler } from './call-error-handler';
import { type CallProcess, CallSubscriptionService } from './call-subscription.service';

/** Screens further back than this are given up. */
const keptSteps = 2;

/** Shows the steps of a call as pages in a row, which slide on with the work. */
@Component({
  selector: 'oxel-call-process',
  imports: [ActivityLoaderComponent],
  template: `
    @for (activity of steps().activityList; track activity.guid) {
      <div
        class="step"
        [class.previous]="$index < steps().currentStep"
        [class.upcoming]="$index > steps().currentStep"
        [inert]="$index !== steps().currentStep"
      >
        @if ($index >= steps().currentStep - keptSteps) {
          <oxel-activity-loader
            [activityInstance]="activity"
            [parentGuid]="guid()"
            [isVisible]="$index === steps().currentStep"
          />
        }
      </div>
    }
  `,
  styleUrl: './call-process.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallProcessComponent extends SubProcessBaseComponent {
  /**
   * A template reads only members of its class, so the constant is repeated here.
   */
  protected readonly keptSteps = keptSteps;
  protected readonly steps = this.userActivities;

  /**
   * Each computation makes a new object. Without the comparison of guid and configs, any other
   * change of the activity would stop the followers and start them again.
   */
  private readonly process = computed(
    (): CallProcess => ({ guid: this.guid(), configs: this.oxelActivity()?.configs ?? {} }),
    { equal: (a, b) => a.guid === b.guid && a.configs === b.configs },
  );

  constructor() {
    super();
    const subscriptions = inject(CallSubscriptionService);
    const errors = inject(CallErrorHandler);
    // Built in the constructor, because toObservable and takeUntilDestroyed need the injection
    // context. takeUntilDestroyed stands after switchMap, so that the inner streams end with the
    // component too.
    toObservable(this.process)
      .pipe(
        switchMap((process) =>
          merge(
            subscriptions.followTitle(process),
            subscriptions.followPaymentTotal(process),
            errors.handleErrors(process.guid),
          ).pipe(activeWhile(this.selectIsShown(process))),
        ),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  /** A screen that is kept for the next call has nothing to say about the last one. */
  private selectIsShown({ guid }: CallProcess) {
    // Gives false once the guid drops out of the set, even if the component itself lives on.
    return this.store.select(selectActiveInstanceGuids).pipe(map((guids) => guids.has(guid)));
  }
}
