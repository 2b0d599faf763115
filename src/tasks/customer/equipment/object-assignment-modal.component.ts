import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { Store } from '@ngxs/store';
import type { InstalledObject } from '../../../core/entities/entity-types';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { selectEntityList } from '../../../state/entities/entities.selectors';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { MobileEditObjectAssignmentRequest } from '../../../sync/messages/calls/mobile-edit-object-assignment';
import type { FooterButton } from '../../../widgets/footer/footer-button';
import { InfiniteListComponent } from '../../../widgets/infinite-list/infinite-list.component';
import { ChangeReportService } from '../../../work/reporting/change-report.service';
import { assignedObject } from './assigned-object';
import { ChoiceRowComponent } from '../parts/choice-row.component';
import { ModalPageComponent } from '../parts/modal-page.component';

/** Says which of the customer's objects the call is about. */
@Component({
  selector: 'oxel-object-assignment-modal',
  imports: [ChoiceRowComponent, ModalPageComponent, TranslocoPipe, InfiniteListComponent],
  template: `
    <oxel-modal-page
      heading="object_assignment_title"
      [buttons]="buttons"
      (press)="handleButtonClick($event)"
    >
      @if (activeObject()) {
        <oxel-infinite-list
          role="radiogroup"
          [attr.aria-label]="'object_assignment_title' | transloco"
          [items$]="objects$"
          [minimalItemHeight]="49"
          [trackByFn]="trackByNr"
        >
          <ng-template #itemTemplate let-object>
            <oxel-choice-row
              [text]="object.Id ?? ''"
              [isChosen]="object.Nr === shownNr()"
              (choose)="chosenNr.set(object.Nr)"
            />
          </ng-template>
        </oxel-infinite-list>
      }
    </oxel-modal-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObjectAssignmentModalComponent {
  private readonly modals = inject(ModalController);
  private readonly entityData = inject(EntityDataService);
  private readonly changes = inject(ChangeReportService);

  readonly processGuid = input('');

  protected readonly activeObject = assignedObject(this.processGuid);
  private readonly allObjects = inject(Store).selectSignal(selectEntityList('Object'));
  private readonly customerNr = computed(() => this.activeObject()?.CustomerNr);
  protected readonly objects$ = toObservable(
    computed(() => this.allObjects().filter(({ CustomerNr }) => CustomerNr === this.customerNr())),
  );

  /** Nothing until one is tapped: the mark alone changes nothing. */
  protected readonly chosenNr = linkedSignal<string, number | null>({
    source: this.processGuid,
    computation: () => null,
  });
  protected readonly shownNr = computed(() => this.chosenNr() ?? this.activeObject()?.Nr);
  protected readonly trackByNr = (_: number, { Nr }: InstalledObject) => Nr;
  protected readonly buttons: readonly FooterButton[] = [
    { id: 'close_modal_cancel', label: 'global_label_button_cancel', fill: 'outline' },
    { id: 'close_modal_ok', label: 'global_label_button_ok' },
  ];

  protected async handleButtonClick({ id }: FooterButton): Promise<void> {
    if (id === 'close_modal_ok') await this.editObjectAssignment();
    await this.modals.dismiss();
  }

  /** The change goes along with its message, so that no synchronisation before it can put the old object back. */
  private async editObjectAssignment(): Promise<void> {
    const ObjectNr = this.chosenNr();
    const parentGuid = this.processGuid();
    const call = this.entityData.getActive({ parentGuid }, 'Task');
    if (ObjectNr === null || !call) return;
    const request = new MobileEditObjectAssignmentRequest({ CallNr: call.Nr, ObjectNr: String(ObjectNr) });
    await this.changes.report(request, 'Task', call.Nr, { ObjectNr });
    // The steps that follow would go on with one whose details he has looked at before.
    const isMeant = this.entityData.getActiveId({ parentGuid }, 'Object') === ObjectNr;
    if (!isMeant) this.entityData.setActiveId('Object', ObjectNr, parentGuid);
  }
}
