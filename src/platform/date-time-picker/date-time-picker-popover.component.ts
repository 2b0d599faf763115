import {
  ChangeDetectionStrategy,
  Component,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  linkedSignal,
  viewChild,
} from '@angular/core';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { PopoverController } from '../overlays/popover-controller';
import { TranslocoPipe } from '@jsverse/transloco';
import { LocalizationService } from '../localisation/localization.service';
import type { DateTimePresentation } from './date-time-picker-options';

/** A calendar with a clock. Closes with the picked time as a local text, or with null. */
@Component({
  selector: 'oxel-date-time-picker-popover',
  imports: [IonDatetime, TranslocoPipe],
  templateUrl: './date-time-picker-popover.component.html',
  styleUrl: './date-time-picker-popover.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateTimePickerPopoverComponent {
  private readonly popovers = inject(PopoverController);

  readonly presentation = input<DateTimePresentation>('date-time');
  readonly disableCancel = input(true);
  readonly value = input.required<string>();
  readonly min = input.required<string>();
  readonly max = input.required<string>();
  readonly showTitle = input(false);

  /** In every language that the application has. */
  protected readonly monday = 1;
  protected readonly locale = inject(LocalizationService).getFormattingLocale();
  protected readonly picked = linkedSignal(() => this.value());
  private readonly calendar = viewChild.required(IonDatetime);

  protected async confirm(): Promise<void> {
    await this.calendar().confirm();
    this.close(this.picked());
  }

  protected close(value: string | null): void {
    void this.popovers.dismiss(value);
  }
}
