/*
 * Draws one service as a row with its icon, a button with name and id, and whatever the parent
 * puts at the end. It keeps no state of its own: the parent tells whether the service is being
 * timed, and details fires only for a tap on the text, not for one on the projected controls.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  input,
  output,
} from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import type { SCService } from '../../../core/entities/entity-types';
import { serviceIcon } from './bookings/booked-service';

/** A service in a list. A tap on its name tells more; what can be changed is put inside. */
@Component({
  selector: 'oxel-service-row',
  imports: [TranslocoPipe],
  template: `
    <span class="symbol" [class.running]="isRunning()">
      <oxel-icon size="medium" [name]="icon()" />
    </span>
    <button type="button" class="text" (click)="details.emit()">
      <span class="name">{{ service().Name }}</span>
      <span class="spoken"> - </span>
      <small>{{ service().Id }}</small>
      @if (isRunning()) {
        <strong>{{ 'service_list_timer_active' | transloco }}</strong>
      }
    </button>
    <div class="end"><ng-content /></div>
  `,
  styleUrl: './service-row.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServiceRowComponent {
  readonly service = input.required<SCService>();
  readonly isRunning = input(false);
  readonly details = output();

  /**
   * Worked out anew when another service object is passed in; changing the same object in place
   * would leave the old icon.
   */
  protected readonly icon = computed(() => serviceIcon(this.service()));
}
