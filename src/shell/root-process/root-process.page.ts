import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  DestroyRef,
  inject,
  viewChild,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslocoPipe } from '@jsverse/transloco';
import { Store } from '@ngxs/store';
import { ActivityLoaderComponent } from '../../engine/hosting/activity-loader.component';
import { selectSignalFor } from '../../engine/hosting/select-signal-for';
import { ShownScreen } from '../../engine/hosting/shown-screen';
import {
  selectActivityIndexes,
  selectLastUserActivity,
  selectUserActivityList,
} from '../../state/oxel/activity.selectors';
import { CancelProcess, SetCurrentActivityIndex } from '../../state/oxel/oxel-engine.actions';
import {
  selectCancelable,
  selectCurrentProcess,
  selectTopProcessGuid,
} from '../../state/oxel/oxel.selectors';
import { keepOnDevice } from '../start/keep-on-device';
import { ProcessHeaderComponent } from './process-header.component';

/** The page on which a technician works. It shows whatever the workflow has made current. */
@Component({
  selector: 'oxel-root-process',
  imports: [ActivityLoaderComponent, IonContent, ProcessHeaderComponent, TranslocoPipe],
  template: `
    <oxel-process-header [isCancelable]="cancelable()" (cancelClick)="cancelProcess()" />
    <ion-content
      [scrollX]="false"
      [scrollY]="false"
      [style.--oxel-content-top]="hasStepper() ? null : 'var(--size-M)'"
    >
      @if (hasStepper()) {
        <oxel-stepper
          slot="fixed"
          role="group"
          [attr.aria-label]="indexes().currentIndex + 1 + ' / ' + steps()"
          [steps]="steps()"
          [backLabel]="'global_back' | transloco"
          [nextLabel]="'global_continue' | transloco"
          [activeStep]="indexes().activeIndex"
          [selectedStep]="indexes().currentIndex"
          (indexChange)="updateSlideIndex($any($event).detail)"
        />
      }
      <oxel-activity-loader
        [activityInstance]="userActivity()"
        [parentGuid]="topProcess()"
        (shown)="keepOnDevice()"
      />
    </ion-content>
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RootProcessPage {
  private readonly store = inject(Store);
  private readonly shownScreen = inject(ShownScreen);

  protected readonly topProcess = this.store.selectSignal(selectTopProcessGuid);
  protected readonly userActivity = selectSignalFor(this.store, this.topProcess, selectLastUserActivity);
  protected readonly cancelable = this.store.selectSignal(selectCancelable);

  private readonly screen = viewChild.required(ActivityLoaderComponent);
  private readonly innermostProcess = this.store.selectSignal(selectCurrentProcess());
  private readonly activityList = this.store.selectSignal(selectUserActivityList());
  protected readonly indexes = this.store.selectSignal(selectActivityIndexes());
  protected readonly steps = computed(() => this.activityList().length);
  protected readonly hasStepper = computed(
    () => this.innermostProcess()?.impl === 'call-process' && this.steps() > 1,
  );

  constructor() {
    const unfollow = this.shownScreen.follow(() => this.screen().leave());
    inject(DestroyRef).onDestroy(unfollow);
  }

  /** Only now: its files would hold up those of the first screen. */
  protected readonly keepOnDevice = keepOnDevice;

  protected async updateSlideIndex(index: number | undefined): Promise<void> {
    const process = this.innermostProcess();
    if (process && index !== undefined && (await this.isLeft())) {
      this.store.dispatch(new SetCurrentActivityIndex(process.guid, index));
    }
  }

  protected async cancelProcess(): Promise<void> {
    if (await this.isLeft()) this.store.dispatch(new CancelProcess());
  }

  /** Meanwhile an event may have led to another process, which nobody wanted to leave. */
  private async isLeft(): Promise<boolean> {
    const process = this.innermostProcess()?.guid;
    return (await this.shownScreen.leave()) && process === this.innermostProcess()?.guid;
  }
}
