/*
 * Shows how far off the planned arrival of the active task is, in a colour that tells whether it
 * is overdue. The text depends on the current time, so it is worked out anew when the task
 * changes, when the minute timer fires and when the translation changes. Without a text there is
 * no row.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import { combineLatest, map, startWith } from 'rxjs';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { TimerService } from '../../../platform/timers/timer.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { DisplayElementComponent } from './display-element.component';
import { DisplayItemComponent } from './display-item.component';
import { plannedArrival } from './planned-arrival';

/** "in 20 minutes", red for those who are late. */
@Component({
  selector: 'oxel-custom-arrival-element',
  imports: [DisplayItemComponent],
  template: `
    @if (arrival()?.text) {
      <oxel-display-item [elementTemplate]="elementTemplate()" [context]="context()" [label]="label()">
        <oxel-text [textContent]="arrival()?.text" [color]="arrival()?.color" [textType]="textType()" />
      </oxel-display-item>
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomArrivalElementComponent extends DisplayElementComponent {
  private readonly entityData = inject(EntityDataService);
  private readonly timer = inject(TimerService);
  private readonly localization = inject(LocalizationService);

  /**
   * combineLatest holds back until each source has given a value. startWith gives the timer one at
   * once, so the row need not wait for the first tick. Only the task is used; the other two just
   * cause a new reckoning.
   */
  protected readonly arrival = this.follow(() =>
    combineLatest([
      this.entityData.selectActive(this.context(), 'Task'),
      this.timer.getMinutelyTimer().pipe(startWith(undefined)),
      this.localization.translationChanged,
    ]).pipe(map(([task]) => task && plannedArrival(task, new Date()))),
  );
}
