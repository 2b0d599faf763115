/*
 * Shows a value with its unit or, once there is a changed value, the former one, a slash and the
 * new one. The label is optional, and a dot in front of it marks the change. An empty changed
 * value counts as none.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

/** A value, and beside it what somebody has changed it to. */
@Component({
  selector: 'oxel-editable-value',
  template: `
    @if (label()) {
      <span class="label">
        @if (changedValue()) {
          <span class="changed" aria-hidden="true">●</span>
        }
        {{ label() }}
      </span>
    }
    <span class="value">
      @if (changedValue()) {
        <span class="former">{{ initialValue() }}&nbsp;/&nbsp;</span
        ><span class="changed">{{ changedValue() }}</span
        >{{ unitText() }}
      } @else {
        {{ initialValue() }}{{ unitText() }}
      }
    </span>
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--size-M);
      align-items: baseline;
      justify-content: space-between;
    }

    .label {
      color: var(--ion-color-medium);
    }

    .value {
      text-align: end;
    }

    .former {
      color: var(--ion-color-medium);
      font-weight: var(--look-weight-normal);
    }

    .changed {
      color: var(--ion-color-note);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditableValueComponent {
  readonly initialValue = input('');
  readonly changedValue = input<string>();
  readonly unit = input('');
  readonly label = input<string>();

  /**
   * A non-breaking space keeps number and unit on one line: '12' with 'km' reads '12 km'. Without
   * a unit nothing is added, not even the space.
   */
  protected readonly unitText = computed(() => (this.unit() ? `\u00a0${this.unit()}` : ''));
}
