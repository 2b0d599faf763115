/*
 * Lets the user choose the call type by which a customer's calls are filtered. The modal works on
 * a signal of its own that starts from the opener's filters, and choosing or clearing puts a new
 * map there, so the opener's map is left untouched. Closing with the button passes the current map
 * back as the data of the dismissal. The shown selection is derived from that map and the loaded
 * task types.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  linkedSignal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { TranslocoPipe } from '@jsverse/transloco';
import { ModalController } from '../../../platform/overlays/modal-controller';
import type { FooterButton } from '../../../widgets/footer/footer-button';
import { ChoicesOverFieldDirective } from '../../../widgets/forms/choices-over-field.directive';
import { LocaleSelectDirective } from '../../../widgets/forms/locale-select.directive';
import { CreateCallService } from '../new-call/create-call.service';
import { ModalPageComponent } from '../parts/modal-page.component';
import { taskTypeLabel } from '../parts/task-type-label';
import type { FilterMap } from './filter-map';

/** Chooses which calls of the customer are shown. Only OK takes the choice over. */
@Component({
  selector: 'oxel-filter-modal',
  imports: [
    ChoicesOverFieldDirective,
    IonSelect,
    IonSelectOption,
    LocaleSelectDirective,
    ModalPageComponent,
    TranslocoPipe,
  ],
  template: `
    <oxel-modal-page
      heading="customer_call_history_filter_modal_title"
      [canGoBack]="true"
      [buttons]="buttons"
      (press)="$event.id === 'clear' ? clearAllFilters() : closeModal()"
    >
      <div class="oxel-field">
        <oxel-label-ion position="stacked" aria-hidden="true">{{
          'customer_history_label_call_type' | transloco
        }}</oxel-label-ion>
        <ion-select
          oxelChoicesOverField
          oxelLocaleSelect
          interface="popover"
          data-test-id="customer_call_history_filter_modal_task_type_select"
          [attr.aria-label]="'customer_history_label_call_type' | transloco"
          [value]="selectedTaskType()?.Nr"
          (ionChange)="select($event.detail.value)"
        >
          @for (type of taskTypes(); track type.Nr) {
            <!-- In an element of its own: the kit takes the bare text of a chosen option for markup. -->
            <ion-select-option [value]="type.Nr"
              ><span>{{ type.ID }} - {{ labelOf(type) }}</span></ion-select-option
            >
          }
        </ion-select>
      </div>
    </oxel-modal-page>
  `,
  styles: `
    .oxel-field {
      margin: var(--size-L) var(--look-page-side);
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FilterModalComponent {
  private readonly modals = inject(ModalController);

  readonly currentFilters = input<FilterMap>(new Map());

  /**
   * Takes the input's value and can still be written. A plain signal set here would miss the
   * input, which arrives only after construction.
   */
  private readonly filters = linkedSignal(() => this.currentFilters());
  protected readonly taskTypes = toSignal(inject(CreateCallService).loadTaskTypes(), { initialValue: [] });
  /**
   * The filter stores only number and label, so the type is looked up. Until the types are loaded
   * nothing is found and the field is empty; it fills by itself once they are there.
   */
  protected readonly selectedTaskType = computed(() => {
    const nr = this.filters().get('callTypeId')?.value;
    return this.taskTypes().find(({ Nr }) => Nr === nr);
  });
  protected readonly labelOf = taskTypeLabel;
  /**
   * The template asks only for the id 'clear', and any other id closes the modal. A further button
   * would need a case of its own there.
   */
  protected readonly buttons: readonly FooterButton[] = [
    { id: 'clear', label: 'customer_call_history_filter_modal_clear_all_filter', fill: 'outline' },
    { id: 'close', label: 'customer_call_history_filter_modal_close_button_label' },
  ];

  /**
   * A number that belongs to no type, undefined included, leaves the filters as they are. The
   * label is stored with the number so that the chip can be drawn without the types: type 4 gives
   * callTypeId with the value 4, which goes to the server as CallTypeId 4.
   */
  protected select(nr: number | undefined): void {
    const type = this.taskTypes().find(({ Nr }) => Nr === nr);
    if (type) this.filters.set(new Map([['callTypeId', { label: taskTypeLabel(type), value: type.Nr }]]));
  }

  /**
   * Empties the choice but leaves the modal open. The opener learns of it only when the other
   * button is pressed.
   */
  protected clearAllFilters(): void {
    this.filters.set(new Map());
  }

  protected closeModal(): void {
    // Returns the map even if nothing was changed. The opener compares its questions by text, so
    // the same choice does not lead to a new request.
    void this.modals.dismiss(this.filters());
  }
}
