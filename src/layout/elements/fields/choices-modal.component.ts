import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, inject, input } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { ModalController } from '../../../platform/overlays/modal-controller';
import type { FooterButton } from '../../../widgets/footer/footer-button';
import { UserTaskFooterComponent } from '../../../widgets/footer/user-task-footer.component';
import { VirtualListComponent } from '../../../widgets/virtual-list/virtual-list.component';
import type { FieldChoice } from './field-kind';

/** One of many choices, to be searched. A tap chooses and closes. */
@Component({
  selector: 'oxel-choices-modal',
  imports: [IonHeader, IonToolbar, UserTaskFooterComponent, VirtualListComponent],
  template: `
    <ion-header>
      <ion-toolbar>
        <oxel-title>{{ heading() }}</oxel-title>
      </ion-toolbar>
    </ion-header>
    <oxel-virtual-list
      itemHeight="60px"
      [items$]="choices$"
      [useSearchBar]="true"
      [selectableItems]="true"
      [filterFn]="holds"
      (selectedItemChanged)="close($event)"
    >
      <ng-template #itemTemplate let-choice>
        <span class="text">{{ textOf(choice) }}</span>
        @if (choice.value === value()) {
          <oxel-icon name="checkmark" size="medium" />
        }
      </ng-template>
    </oxel-virtual-list>
    <oxel-user-task-footer [buttons]="buttons" (footerButtonClick)="close()" />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
    }

    oxel-virtual-list {
      flex: 1;
      min-height: 0;
    }

    .text {
      display: -webkit-box;
      overflow: hidden;
      flex: 1;
      font: var(--look-text-row-title);
      overflow-wrap: anywhere;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 2;
    }

    oxel-icon {
      color: var(--ion-color-primary);
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChoicesModalComponent {
  private readonly localization = inject(LocalizationService);
  private readonly modals = inject(ModalController);

  readonly choices = input.required<readonly FieldChoice[]>();
  readonly heading = input('');
  readonly value = input<unknown>();

  protected readonly choices$ = toObservable(this.choices);
  protected readonly buttons: readonly FooterButton[] = [
    { id: 'cancel_choice', label: 'global_label_button_cancel', fill: 'outline' },
  ];

  protected readonly holds = (text: string, choice: FieldChoice): boolean =>
    this.textOf(choice).toLowerCase().includes(text.trim().toLowerCase());

  protected textOf({ label, isKey }: FieldChoice): string {
    return isKey ? this.localization.translate(label) : label;
  }

  protected close(choice?: FieldChoice): void {
    void this.modals.dismiss(choice);
  }
}
