/*
 * Offers break buttons for one tour in a floating menu and passes the tapped button to the break
 * service. The list is worked out anew whenever the TourData record, the translation or the minute
 * changes, and it is empty unless the tour counts as active today. An empty list takes the whole
 * menu off the screen.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, inject, input } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { combineLatest, map, startWith } from 'rxjs';
import { latestOf } from '../../../engine/hosting/latest-of';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { TimerService } from '../../../platform/timers/timer.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import type { BreakConfig } from '../../../work/pauses/breaks/break-buttons';
import { TourBreakService } from '../../../work/pauses/breaks/tour-break.service';

/** Begins a break that nobody has planned, on the day of the tour. */
@Component({
  selector: 'oxel-call-list-tour-break-menu',
  imports: [TranslocoPipe],
  template: `
    @if (buttons(); as buttons) {
      @if (buttons.length) {
        <oxel-floating-menu
          icon="pause"
          [spokenLabel]="'global_label_pause1' | transloco"
          [buttons]="buttons"
          (floatingMenuItemClick)="breaks.selectBreak($any($event).detail)"
        />
      }
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TourBreakMenuComponent {
  protected readonly breaks = inject(TourBreakService);
  private readonly entityData = inject(EntityDataService);
  private readonly minutes = inject(TimerService).getMinutelyTimer();
  private readonly language = inject(LocalizationService).translationChanged;

  readonly config = input.required<BreakConfig | null>();
  readonly parentGuid = input.required<string>();

  /**
   * The three streams serve only as triggers: map drops their values and asks the break service
   * again. combineLatest stays silent until each source has emitted once, so startWith(null)
   * stands in for the first tick; without it the buttons could appear up to a minute late.
   */
  protected readonly buttons = latestOf(() => {
    // Both inputs are read before the stream is built, so each later tick works with this same
    // pair.
    const [parentGuid, config] = [this.parentGuid(), this.config()];
    // A list that stays open over midnight belongs to yesterday, but not in a night's work.
    return combineLatest([
      this.entityData.selectActive({ parentGuid }, 'TourData'),
      this.language,
      this.minutes.pipe(startWith(null)),
    ]).pipe(
      map(() => (this.breaks.isActiveTourToday(parentGuid) ? this.breaks.getBreakButtons(config) : [])),
    );
  });
}
