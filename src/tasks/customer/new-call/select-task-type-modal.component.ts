/*
 * Shows the call types as a searchable list in which one can be marked, and dismisses the modal
 * with the marked one. The types come from CreateCallService; the search text goes from a signal
 * through an observable into the list, which asks filterTaskTypes about a type. A tap on a row
 * changes nothing but the mark, so the opener learns of the choice when the footer button is
 * pressed.
 */
import { ChangeDetectionStrategy, Component, inject, input, linkedSignal, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import type { TaskType } from '../../../core/entities/entity-types';
import { ModalController } from '../../../platform/overlays/modal-controller';
import type { FooterButton } from '../../../widgets/footer/footer-button';
import { InfiniteListComponent } from '../../../widgets/infinite-list/infinite-list.component';
import { ListSearchComponent } from '../../../widgets/infinite-list/list-search.component';
import { ChoiceRowComponent } from '../parts/choice-row.component';
import { ModalPageComponent } from '../parts/modal-page.component';
import { taskTypeLabel } from '../parts/task-type-label';
import { CreateCallService } from './create-call.service';

/** Marks one of the call types; OK gives it to whoever has asked. */
@Component({
  selector: 'oxel-select-task-type-modal',
  imports: [
    ChoiceRowComponent,
    InfiniteListComponent,
    ListSearchComponent,
    ModalPageComponent,
    TranslocoPipe,
  ],
  template: `
    <oxel-modal-page heading="task_type_list_header_label" [buttons]="buttons" (press)="closeModal()">
      <oxel-list-search fixed [(text)]="filter" />
      <div class="types" role="radiogroup" [attr.aria-label]="'task_type_list_header_label' | transloco">
        <oxel-infinite-list
          noItemsTranslation="task_type_list_no_task_types_text"
          [items$]="taskTypes$"
          [filterValue$]="filter$"
          [filterFn]="filterTaskTypes"
          [minimalItemHeight]="56"
          [trackByFn]="trackByNr"
        >
          <ng-template #itemTemplate let-type>
            <oxel-choice-row
              [label]="type.ID"
              [text]="labelOf(type)"
              [isChosen]="type.Nr === marked()?.Nr"
              (choose)="marked.set(type)"
            />
          </ng-template>
        </oxel-infinite-list>
      </div>
    </oxel-modal-page>
  `,
  styles: `
    /* A search must not let the sheet jump. */
    .types {
      min-height: 50vh;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectTaskTypeModalComponent {
  private readonly modals = inject(ModalController);

  /**
   * Left out, the list opens with nothing marked.
   */
  readonly currentTaskType = input<TaskType>();

  protected readonly taskTypes$ = inject(CreateCallService).loadTaskTypes();
  /**
   * Starts with the type handed in and can be overwritten by a tap. Should the input change later,
   * the mark follows it again and the tap is lost.
   */
  protected readonly marked = linkedSignal(() => this.currentTaskType());
  /**
   * The empty text is contained in every string, so at the start filterTaskTypes accepts each type
   * that has an ID or a Name.
   */
  protected readonly filter = signal('');
  /**
   * toObservable needs an injection context, which a field initialiser has and a later method call
   * has not.
   */
  protected readonly filter$ = toObservable(this.filter);
  protected readonly labelOf = taskTypeLabel;
  protected readonly trackByNr = (_: number, { Nr }: TaskType) => Nr;
  protected readonly buttons: readonly FooterButton[] = [
    { id: 'close_button', label: 'task_type_list_close_button_label', expand: undefined },
  ];

  /** What is marked stays in sight. */
  protected readonly filterTaskTypes = (filter: string, type: TaskType): boolean =>
    type.Nr === this.marked()?.Nr ||
    [type.ID, type.Name].some((text) => text?.toLowerCase().includes(filter.toLowerCase()));

  /**
   * With a single footer button there is no need to look at which one was pressed. If nothing is
   * marked, the opener gets undefined.
   */
  protected closeModal(): void {
    void this.modals.dismiss(this.marked());
  }
}
