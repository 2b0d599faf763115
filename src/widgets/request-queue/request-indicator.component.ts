/*
 * Derives the line entirely from the queue status in the store, so it has no inputs and changes
 * nothing itself. Visibility is decided first, then failure, then whether the bar moves. The line
 * is fixed above the page and lets taps through to what lies under it.
 */
import { ChangeDetectionStrategy, Component, computed, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { selectQueueStatus } from '../../state/app/app.selectors';

/** A line at the top edge while work waits for the server: green and moving as it is sent, barrier tape when it can't be. */
@Component({
  selector: 'oxel-request-indicator',
  template: `
    @if (isVisible()) {
      @if (hasFailed()) {
        <div class="tape"></div>
      } @else {
        <oxel-progress-bar value="1" color="success" [type]="isSending() ? 'indeterminate' : 'determinate'" />
      }
    }
  `,
  styles: `
    :host {
      position: fixed;
      inset: var(--ion-safe-area-top, 0) 0 auto;
      /* Above the kit's dialogs. */
      z-index: 100000;
      pointer-events: none;
    }

    /* It lies on ink. */
    oxel-progress-bar {
      --ion-color-success: var(--ion-color-success-tint);
    }

    .tape {
      height: var(--look-request-line-failed);
      background: repeating-linear-gradient(
        -45deg,
        var(--ion-color-danger) 0 9px,
        var(--ion-color-danger-tint) 9px 18px
      );
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RequestIndicatorComponent {
  private readonly status = inject(Store).selectSignal(selectQueueStatus);

  /**
   * Local changes count even with an empty request list. Once both are gone nothing is drawn, not
   * even after a failure.
   */
  protected readonly isVisible = computed(
    () => this.status().requests.length > 0 || this.status().localChanges,
  );
  protected readonly hasFailed = computed(() => this.status().latestRequestStatus === 'fail');
  /**
   * Any other status that isn't a failure shows the bar full and still.
   */
  protected readonly isSending = computed(() => this.status().latestRequestStatus === 'proceed');
}
