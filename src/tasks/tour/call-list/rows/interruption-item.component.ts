/*
 * Puts an interruption into words for the shared pause card: name and length in the heading, its
 * free text below. A click on the card goes up together with the interruption item.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { Store } from '@ngxs/store';
import { isSetDate } from '../../../../core/dates/date-tests';
import { getEntityLabel } from '../../../../core/entities/get-entity-label';
import type { InterruptionItem } from '../../../../work/day/call-list-item';
import { LocalizationService } from '../../../../platform/localisation/localization.service';
import { selectTranslatedEntitiesMap } from '../../../../state/entities/entities.selectors';
import { BreakType, breakTypeTable } from '../../../../work/pauses/break-type';
import { PauseCardComponent } from './pause-card.component';

/** An absence during the day, such as a way to the doctor. */
@Component({
  selector: 'oxel-call-list-interruption-item',
  imports: [PauseCardComponent],
  template: `
    <oxel-pause-card
      [item]="interruptionItem()"
      [lines]="lines()"
      (cardClick)="callListInterruptionItemClick.emit(interruptionItem())"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallListInterruptionItemComponent {
  private readonly localization = inject(LocalizationService);
  /**
   * A signal from the store, looked up by type number, so the lines are computed anew when the map
   * of types changes.
   */
  private readonly types = inject(Store).selectSignal(selectTranslatedEntitiesMap('InterruptionType'));

  readonly interruptionItem = input.required<InterruptionItem>();
  readonly callListInterruptionItemClick = output<InterruptionItem>();

  /**
   * The name falls back to the general word when the type is unknown or has no label, and so does
   * the detail when there is no text. An interruption of 45 minutes reads as its name, 45 and the
   * short word for minutes; without a set start the heading stays empty, length included.
   */
  protected readonly lines = computed(() => {
    const { Start, Duration = 0, InterruptionTypeNr = 0, Text } = this.interruptionItem().data;
    const { icon, label } = breakTypeTable[BreakType.Interruption];
    const anyAbsence = this.localization.translate(label);
    const type = this.types()[InterruptionTypeNr];
    const name = (type && getEntityLabel(type)) || anyAbsence;
    const minutes = this.localization.translate('global_time_minutes_abbrev');
    return {
      heading: isSetDate(Start) ? `${name}: ${Duration} ${minutes}` : '',
      icon,
      detail: Text || anyAbsence,
    };
  });
}
