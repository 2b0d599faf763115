/*
 * Draws the objects of the call's customer as a tree inside the task's layout, with the object
 * assigned to the call above it. The call, the objects in the store and the configs are read as
 * signals, so the tree follows their changes. A click on a node's details makes that object the
 * active one in the store and then opens its details. A press on the assigned object opens the
 * assignment modal where the configs allow it. Both modals are imported when they are needed and
 * go through the same opening method.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  type Type,
} from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import { LayoutTaskComponent, layoutTaskStyles } from '../../../layout/tasks/layout-task.component';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { SetActive } from '../../../state/entities/entities.actions';
import { selectEntityList } from '../../../state/entities/entities.selectors';
import { activeRecord } from '../parts/active-record';
import { assignedObject } from './assigned-object';
import { buildObjectTree, type ObjectTreeNode } from './object-tree';

/** What is installed at the customer of the call, and which of it the call is about. */
@Component({
  selector: 'oxel-object-tree',
  imports: [TranslocoPipe, UserTaskLayoutComponent],
  template: `
    @if (layoutContext(); as context) {
      <oxel-user-task-layout
        [layoutTemplate]="layoutTemplate()"
        [context]="context"
        [contentConfig]="{ overflowIndicator: false }"
        (layoutButtonClick)="handleUserTaskFinished($event)"
      >
        @if (activeObject(); as object) {
          <oxel-item
            mainBefore
            class="assigned"
            data-test-id="assigned-object"
            [primaryActionTrigger]="'prefix'"
            [condensed]="true"
            [prefixed]="true"
            [internal]="true"
            [icon]="canBeAssigned() ? 'pencil' : undefined"
            (primaryAction)="openObjectAssignmentModal()"
          >
            <oxel-label
              slot="label"
              [internal]="true"
              [condensed]="true"
              [prefixed]="true"
              [label]="'object_overview_active_label' | transloco"
            />
            <oxel-text [textType]="'subheading'" [text]="object.Id" />
          </oxel-item>
        }
        <oxel-tree
          mainAfter
          [dataTestid]="'object-tree'"
          [idProperty]="'Nr'"
          [labelProperty]="'Id'"
          [items]="nodes()"
          [initialExpandedItems]="expandedNodes()"
          (detailsClick)="handleDetailsClick($any($event).detail)"
        />
      </oxel-user-task-layout>
    }
  `,
  styles: `
    ${layoutTaskStyles}

    .assigned {
      margin-inline: calc(-1 * var(--look-page-side));
      padding-inline: var(--size-M) var(--look-page-side);
      border-bottom: 1px solid var(--look-line);
    }

    oxel-tree {
      margin-top: var(--size-M);
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObjectTreeComponent extends LayoutTaskComponent {
  private readonly modals = inject(ModalController);

  private readonly call = activeRecord(this.parentGuid, 'Task');
  protected readonly activeObject = assignedObject(this.parentGuid);
  /**
   * Compared strictly: missing configs, a missing entry or the text 'true' all count as not
   * allowed.
   */
  protected readonly canBeAssigned = computed(() => this.configs()?.['allowEditObjectAssignment'] === true);

  private readonly customerNr = computed(() => this.call()?.CustomerNr);
  private readonly objectNr = computed(() => this.call()?.ObjectNr);
  private readonly allObjects = this.store.selectSignal(selectEntityList('Object'));
  /**
   * The call is asked for first because without it customerNr is undefined, and the filter would
   * then pick the objects that have no customer number. No call gives an empty list instead.
   */
  private readonly objects = computed(() => {
    const customerNr = this.customerNr();
    return this.call() ? this.allObjects().filter(({ CustomerNr }) => CustomerNr === customerNr) : [];
  });
  /**
   * Only this customer's objects go in. A part whose parent belongs to another customer therefore
   * finds no parent here and stands at the top.
   */
  protected readonly nodes = computed(() => buildObjectTree(this.objects(), this.objectNr()));
  /**
   * Holds the number of every object in the tree, so all of it is open at first. The numbers go in
   * as text: objects 4 and 7 give '4' and '7'.
   */
  protected readonly expandedNodes = computed(() => new Set(this.objects().map(({ Nr }) => String(Nr))));

  /**
   * The store is told first, under this process's GUID, and then the modal opens. The modal gets
   * the number directly as well, so it does not depend on the dispatch having finished.
   */
  protected handleDetailsClick({ Nr }: ObjectTreeNode): void {
    this.store.dispatch(new SetActive('Object', Nr, this.parentGuid()));
    void this.openObjectDetailsModal(Nr);
  }

  protected async openObjectAssignmentModal(): Promise<void> {
    // The template binds the press whether or not the pencil is shown, so the permission has to be
    // checked here. Without this line a press would open the modal even where the assignment is
    // fixed.
    if (!this.canBeAssigned()) return;
    const { ObjectAssignmentModalComponent } = await import('./object-assignment-modal.component');
    await this.open(ObjectAssignmentModalComponent, { processGuid: this.parentGuid() });
  }

  private async openObjectDetailsModal(activeObjectId: number): Promise<void> {
    // Imported on demand, so the modal's code is loaded at the first opening; later openings get
    // the same module again.
    const { ObjectDetailsModalComponent } = await import('./object-details-modal.component');
    const showObjectHistory = this.configs()?.['showObjectHistory'] === true;
    // The names have to match the inputs of the modal. They travel as a record of unknown values,
    // so the compiler does not notice a misspelt one. The 'detail' template may be missing and
    // then arrives as undefined.
    await this.open(ObjectDetailsModalComponent, {
      showObjectHistory,
      activeObjectId,
      layoutTemplate: this.oxelActivity()?.layoutTemplates?.['detail'],
      layoutContext: this.layoutContext(),
    });
  }

  /**
   * Settles once the modal is presented, and reads nothing back from it. Changes made in a modal
   * have to arrive by way of the store.
   */
  private async open(component: Type<unknown>, componentProps: Record<string, unknown>): Promise<void> {
    const modal = await this.modals.create({ component, componentProps });
    await modal.present();
  }
}
