/*
 * Shows one object in a modal page, either through the workflow's layout or as the list of its
 * history. The opener passes in the object's number, the layout template as it has it and its own
 * context. Computed signals turn these into what the layout takes, with this object put in as the
 * selected entity. The switch between the two views is drawn only when the history is wanted, so
 * without it the view stays at the details.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { TranslocoPipe } from '@jsverse/transloco';
import { Store } from '@ngxs/store';
import type { LayoutContext } from '../../../layout/model/layout-context';
import { readLayoutTemplate } from '../../../layout/model/read-layout-template';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { selectEntitiesMap } from '../../../state/entities/entities.selectors';
import type { FooterButton } from '../../../widgets/footer/footer-button';
import { ModalPageComponent } from '../parts/modal-page.component';
import { ObjectHistoryListComponent } from './object-history-list.component';

/** One object: what the workflow shows of it and, where that is wanted, what happened to it. */
@Component({
  selector: 'oxel-object-details-modal',
  imports: [
    IonLabel,
    IonSegment,
    IonSegmentButton,
    ModalPageComponent,
    ObjectHistoryListComponent,
    TranslocoPipe,
    UserTaskLayoutComponent,
  ],
  template: `
    <oxel-modal-page heading="object_details_title" [subject]="name()" [buttons]="buttons" (press)="close()">
      @if (showObjectHistory()) {
        <ion-segment fixed mode="ios" [value]="view()" (ionChange)="setActiveView($event.detail.value)">
          <ion-segment-button value="details">
            <ion-label>{{ 'object_details_title' | transloco }}</ion-label>
          </ion-segment-button>
          <ion-segment-button value="objectHistory">
            <ion-label>{{ 'object_history_title' | transloco }}</ion-label>
          </ion-segment-button>
        </ion-segment>
      }
      @if (view() === 'details') {
        <oxel-user-task-layout [layoutTemplate]="template()" [context]="context()" />
      } @else {
        <oxel-object-history-list [objectNr]="activeObjectId()" />
      }
    </oxel-modal-page>
  `,
  styles: `
    /* No steps lie over this page. */
    oxel-user-task-layout {
      --oxel-content-top: var(--size-M);
    }

    ion-segment {
      flex: none;
      border-bottom: 1px solid var(--look-line);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObjectDetailsModalComponent {
  private readonly modals = inject(ModalController);
  private readonly objects = inject(Store).selectSignal(selectEntitiesMap('Object'));

  readonly showObjectHistory = input(false);
  readonly activeObjectId = input.required<number>();
  /** What the workflow lays out of an object. */
  readonly layoutTemplate = input<unknown>();
  readonly layoutContext = input<LayoutContext | null>();

  protected readonly view = signal<'details' | 'objectHistory'>('details');
  /**
   * Undefined as long as the store has no object of this number. The title then has no subject,
   * and nothing throws.
   */
  protected readonly name = computed(() => this.objects()[this.activeObjectId()]?.Id);
  protected readonly template = computed(() => readLayoutTemplate(this.layoutTemplate()));
  /**
   * The spread has to come first, so that the two fields below win over whatever entity the opener
   * had selected: a context with selectedEntityId 3 and an activeObjectId of 7 gives 7. A context
   * that is null or undefined spreads to nothing and leaves just these two.
   */
  protected readonly context = computed((): LayoutContext => ({
    ...this.layoutContext(),
    selectedEntityName: 'Object',
    selectedEntityId: this.activeObjectId(),
  }));
  /**
   * The template closes the page on a press without looking at the id, so a second button here
   * would close it too.
   */
  protected readonly buttons: readonly FooterButton[] = [
    { id: 'close_modal_ok', label: 'global_label_button_ok', expand: undefined },
  ];

  /**
   * The event's value has no type to rely on. Whatever is not 'details', undefined included,
   * becomes 'objectHistory', so the signal holds one of its two values.
   */
  protected setActiveView(value: unknown): void {
    this.view.set(value === 'details' ? 'details' : 'objectHistory');
  }

  /**
   * Hands no data back, as nothing can be changed here.
   */
  protected close(): void {
    void this.modals.dismiss();
  }
}
