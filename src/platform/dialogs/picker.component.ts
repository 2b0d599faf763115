import { ChangeDetectionStrategy, Component, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonPicker } from '@ionic/angular/ion-picker';
import { IonPickerColumn } from '@ionic/angular/ion-picker-column';
import { IonPickerColumnOption } from '@ionic/angular/ion-picker-column-option';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '../overlays/modal-controller';

export interface PickerOption {
  readonly text: string;
  readonly value: string | number;
}

/** One column to turn, with the two answers above it. */
@Component({
  selector: 'oxel-picker',
  imports: [IonButton, IonButtons, IonPicker, IonPickerColumn, IonPickerColumnOption, IonToolbar],
  template: `
    <ion-toolbar>
      <ion-buttons slot="start">
        <ion-button data-way-out (click)="close()">{{ cancelText() }}</ion-button>
      </ion-buttons>
      <ion-buttons slot="end">
        <ion-button [strong]="true" (click)="choose()">{{ okText() }}</ion-button>
      </ion-buttons>
    </ion-toolbar>
    <ion-picker>
      <ion-picker-column [value]="value()" (ionChange)="value.set($any($event).detail.value)">
        @for (option of options(); track option.value) {
          <ion-picker-column-option [value]="option.value">{{ option.text }}</ion-picker-column-option>
        }
      </ion-picker-column>
    </ion-picker>
  `,
  styles: `
    ion-button {
      min-height: var(--look-touch-usual);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PickerComponent {
  private readonly modals = inject(ModalController);

  readonly options = input.required<readonly PickerOption[]>();
  readonly okText = input.required<string>();
  readonly cancelText = input.required<string>();

  protected readonly value = linkedSignal(() => this.options()[0]?.value);

  protected close(): void {
    void this.modals.dismiss(null);
  }

  protected choose(): void {
    void this.modals.dismiss(this.options().find(({ value }) => value === this.value()) ?? null);
  }
}
