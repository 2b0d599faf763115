/*
 * Lets the user pick an absence type from a list, with an entry for no particular type ahead of
 * the others. The options carry type numbers, so the parent passes a number in and gets one back.
 * That number has to match an option to be shown as chosen, which is why the modals first check it
 * against the same list.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, input, output } from '@angular/core';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { TranslocoPipe } from '@jsverse/transloco';
import type { InterruptionType } from '../../../core/entities/entity-types';
import { getEntityLabel } from '../../../core/entities/get-entity-label';
import { ChoicesOverFieldDirective } from '../../../widgets/forms/choices-over-field.directive';
import { LocaleSelectDirective } from '../../../widgets/forms/locale-select.directive';
import { defaultInterruptionNr } from './short-absence-form';

/** What kind of absence it is, or none in particular. */
@Component({
  selector: 'oxel-absence-type-field',
  imports: [ChoicesOverFieldDirective, IonSelect, IonSelectOption, LocaleSelectDirective, TranslocoPipe],
  template: `
    <div class="oxel-field">
      <oxel-label-ion position="stacked" aria-hidden="true">{{
        'global_label_type' | transloco
      }}</oxel-label-ion>
      <ion-select
        oxelChoicesOverField
        oxelLocaleSelect
        interface="popover"
        [attr.aria-label]="'global_label_type' | transloco"
        [value]="typeNr()"
        (ionChange)="typeNrChange.emit($event.detail.value)"
      >
        <ion-select-option [value]="none">{{
          'global_label_absenceduringtheday' | transloco
        }}</ion-select-option>
        @for (type of types(); track type.Nr) {
          <!-- In an element of its own: the kit takes the bare text of a chosen option for markup. -->
          <ion-select-option [value]="type.Nr"
            ><span>{{ labelOf(type) }}</span></ion-select-option
          >
        }
      </ion-select>
    </div>
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AbsenceTypeFieldComponent {
  readonly types = input.required<readonly InterruptionType[]>();
  readonly typeNr = input.required<number>();
  readonly typeNrChange = output<number>();

  /**
   * A real number, -1, rather than null, so the select compares and emits the same kind of value
   * for this entry as for the others.
   */
  protected readonly none = defaultInterruptionNr;
  /**
   * Held as a field because a template reaches the members of its component, not the functions
   * imported beside it.
   */
  protected readonly labelOf = getEntityLabel;
}
