import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  DestroyRef,
  effect,
  inject,
  linkedSignal,
  untracked,
} from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import { LayoutTaskComponent, layoutTaskStyles } from '../../../layout/tasks/layout-task.component';
import { DeviceService } from '../../../platform/device/device.service';
import { selectQueueStatus } from '../../../state/app/app.selectors';
import { RequestQueueCounterComponent } from '../../../widgets/request-queue/request-queue-counter.component';

/** Shows how the waiting work is sent. The phone stays awake meanwhile, and the task ends once all has arrived. */
@Component({
  selector: 'oxel-process-requests',
  imports: [RequestQueueCounterComponent, TranslocoPipe, UserTaskLayoutComponent],
  template: `
    @if (sendingContext(); as context) {
      <oxel-user-task-layout
        [layoutTemplate]="layoutTemplate()"
        [context]="context"
        (userTaskFinished)="handleUserTaskFinished($event)"
      >
        <oxel-progress-bar
          mainAfter
          color="success"
          [value]="progress()"
          [attr.aria-label]="'menu_pending_requests' | transloco"
        />
        <oxel-request-queue-counter mainAfter />
      </oxel-user-task-layout>
    }
  `,
  styles: `
    ${layoutTaskStyles}

    oxel-progress-bar {
      --look-request-line-height: var(--size-M);

      margin-block: var(--size-L);
    }

    /* Its own space at the sides is that of the page. */
    oxel-request-queue-counter {
      display: block;
      margin-inline: calc(-1 * var(--size-L));
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProcessRequestsComponent extends LayoutTaskComponent {
  private readonly device = inject(DeviceService);
  private readonly status = this.store.selectSignal(selectQueueStatus);
  /** What the server fails to take may wait for days. */
  private readonly waiting = computed(() => {
    const { requests, numOfHeldUp = 0 } = this.status();
    return requests.length - numOfHeldUp;
  });

  /** A screen that is kept for the next activity counts anew. */
  private readonly initialQueueLength = linkedSignal({
    source: () => this.currentActivity()?.guid,
    computation: () => untracked(this.waiting) || 1,
  });

  protected readonly progress = computed(
    () => (this.initialQueueLength() - this.waiting()) / this.initialQueueLength(),
  );

  protected readonly sendingContext = computed(() => {
    const context = this.layoutContext();
    return context && { ...context, readonly: context.readonly || this.waiting() > 0 };
  });

  constructor() {
    super();
    const isSending = computed(() => this.waiting() > 0 && !this.oxelActivity()?.readOnly);
    effect(() => void this.device.keepScreenOn(isSending()));
    inject(DestroyRef).onDestroy(() => void this.device.keepScreenOn(false));
  }
}
