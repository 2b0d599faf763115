import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  linkedSignal,
} from '@angular/core';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslocoPipe } from '@jsverse/transloco';
import { isSameDay, min } from 'date-fns';
import { isSetDate, unsetDate } from '../../../../core/dates/date-tests';
import { toLocalIsoSeconds } from '../../../../core/dates/iso-texts';
import { readDate } from '../../../../core/dates/server-dates';
import { EnumServiceReportingType } from '../../../../core/entities/enums/calls/enum-service-reporting-type';
import { readTypedNumber } from '../../../../core/format/typed-number';
import { LocalizationService } from '../../../../platform/localisation/localization.service';
import { PopoverController } from '../../../../platform/overlays/popover-controller';
import { LocaleDatetimeDirective } from '../../../../widgets/forms/locale-datetime.directive';
import { NumberFieldDirective } from '../../../../widgets/forms/number-field.directive';
import { numberMistake } from '../../../../widgets/forms/number-mistake';
import type { ServiceDurationResult } from './service-duration-result';
import { startBetween } from './start-between';

const {
  enumservicereportingtype_fix_duration: fixDuration,
  enumservicereportingtype_start_duration: startAndDuration,
  enumservicereportingtype_time_recording: timeRecording,
} = EnumServiceReportingType;

/** Asks how long a service took and, where that is reported, when it began; or starts to measure it. */
@Component({
  selector: 'oxel-service-duration-popover',
  imports: [IonDatetime, IonInput, LocaleDatetimeDirective, NumberFieldDirective, TranslocoPipe],
  templateUrl: './service-duration-popover.component.html',
  styleUrl: './service-duration-popover.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServiceDurationPopoverComponent {
  private readonly popovers = inject(PopoverController);
  private readonly localization = inject(LocalizationService);
  private readonly locale = this.localization.getFormattingLocale();

  readonly reportDurationConfig = input<EnumServiceReportingType>(0);
  readonly taskArrivalTime = input(unsetDate);
  readonly startTimeValue = input(unsetDate);
  /** Seconds. */
  readonly inputDuration = input(0);

  protected readonly isTimed = computed(() => this.reportDurationConfig() === timeRecording);
  protected readonly hasStart = computed(() => this.reportDurationConfig() === startAndDuration);
  protected readonly hasDuration = computed(
    () => this.hasStart() || this.reportDurationConfig() === fixDuration,
  );

  private readonly now = new Date();
  private readonly arrival = computed(() => min([this.taskArrivalTime(), this.now]));
  /** The picker keeps to the hours of one day: over midnight it offers all of them. */
  protected readonly limits = computed(() =>
    isSameDay(this.arrival(), this.now)
      ? { earliest: toLocalIsoSeconds(this.arrival()), latest: toLocalIsoSeconds(this.now) }
      : null,
  );
  protected readonly start = linkedSignal(() =>
    toLocalIsoSeconds(isSetDate(this.startTimeValue()) ? this.startTimeValue() : this.now),
  );
  /** As it is typed. */
  protected readonly minutes = linkedSignal(() => String(this.getMinutes(this.inputDuration())));
  protected readonly mistake = computed(() => {
    const mistake = this.minutes() ? numberMistake(this.minutes(), this.locale, 0) : null;
    return mistake && this.localization.translate(mistake);
  });

  protected chooseStart(time: string): void {
    const start = startBetween(readDate(time), this.arrival(), this.now);
    this.start.set(toLocalIsoSeconds(start));
  }

  protected onClose(): void {
    const result: ServiceDurationResult = {
      ReportDurationConfig: this.reportDurationConfig(),
      ...(this.hasDuration() && {
        DurationInSeconds: this.getSeconds(readTypedNumber(this.minutes(), this.locale, 0) ?? 0),
      }),
      ...(this.hasStart() && { StartDateTime: this.start() }),
    };
    void this.popovers.dismiss(result);
  }

  private getMinutes(seconds: number): number {
    return Math.floor(seconds / 60);
  }

  private getSeconds(minutes: number): number {
    return 60 * minutes;
  }
}
