import { computed, Directive, inject, input, viewChildren } from '@angular/core';
import { Store } from '@ngxs/store';
import {
  selectActivityIndexes,
  selectActivityView,
  selectLastUserActivity,
  selectUserActivityList,
} from '../../state/oxel/activity.selectors';
import type { ActivityRef } from '../../state/oxel/activity-ref';
import type { ActivityView } from '../../state/oxel/activity-view';
import { FinishProcess } from '../../state/oxel/oxel-engine.actions';
import type { ActivityAnnouncement, HostedScreen } from './activity-announcement';
import { ActivityLoaderComponent } from './activity-loader.component';
import { selectSignalFor } from './select-signal-for';

/** The steps of a process, as its screen and the step indicator show them. */
export interface UserActivities {
  /** The completed steps, the current one and then those still to come. */
  readonly activityList: readonly ActivityRef[];
  readonly steps: number;
  /** The step that the user looks at. */
  readonly currentStep: number;
  /** How many steps are completed. */
  readonly activeStep: number;
}

/** The shown process; only the announcement is there while the engine doesn't know it. */
export type ShownProcess = Partial<ActivityView> & ActivityAnnouncement;

/**
 * What every process screen stands on. It hosts the steps of its process with an activity loader: one for
 * `currentUserActivity`, or one a step of `userActivities`; `guid` is the loader's `parentGuid`.
 */
@Directive()
export abstract class SubProcessBaseComponent implements HostedScreen {
  protected readonly store = inject(Store);

  readonly currentActivity = input<ActivityAnnouncement>();

  private readonly loaders = viewChildren(ActivityLoaderComponent);

  /** The process that the screen shows; empty until the screen is given it. */
  readonly guid = computed(() => this.currentActivity()?.guid ?? '');

  private readonly view = selectSignalFor(this.store, this.guid, (guid) => selectActivityView(guid));
  private readonly activityList = selectSignalFor(this.store, this.guid, (guid) =>
    selectUserActivityList(guid),
  );
  private readonly indexes = selectSignalFor(this.store, this.guid, (guid) => selectActivityIndexes(guid));
  private readonly lastUserActivity = selectSignalFor(this.store, this.guid, (guid) =>
    selectLastUserActivity(guid),
  );

  readonly userActivities = computed(() => this.toUserActivities());

  /** The step that the screen hosts: the newest user task or called process. */
  readonly currentUserActivity = computed(() => (this.guid() ? this.lastUserActivity() : null), {
    equal: (a, b) => a?.guid === b?.guid,
  });

  readonly oxelActivity = computed((): ShownProcess | null => {
    const announced = this.currentActivity();
    return announced ? { ...this.view(), ...announced } : null;
  });

  finishSubProcess(): void {
    if (this.guid()) this.store.dispatch(new FinishProcess(this.guid()));
  }

  async leave(): Promise<boolean> {
    const shown = this.loaders().find((loader) => loader.isVisible());
    return !shown || shown.leave();
  }

  private toUserActivities(): UserActivities {
    if (!this.guid()) return { activityList: [], steps: 0, currentStep: -1, activeStep: 0 };
    const activityList = this.activityList();
    const { currentIndex, activeIndex } = this.indexes();
    return { activityList, steps: activityList.length, currentStep: currentIndex, activeStep: activeIndex };
  }
}
