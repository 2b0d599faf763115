import { inject, Injectable, Injector } from '@angular/core';
import type { EnumServiceReportingType } from '../../../../core/entities/enums/calls/enum-service-reporting-type';
import type { ServiceDurationResult } from './service-duration-result';

/** What the popover shows. */
interface DurationQuestion {
  readonly reportDurationConfig?: EnumServiceReportingType;
  readonly taskArrivalTime?: Date;
  readonly startTimeValue?: Date;
  /** Seconds. */
  readonly inputDuration: number;
}

/** Asks how long a service took. The popover's code comes with the first question. */
@Injectable({ providedIn: 'root' })
export class ServiceDurationService {
  private readonly injector = inject(Injector);

  /**
   * Nothing when the technician thinks better of it.
   *
   * @param event the tap beside which the question stands; without one it is in the middle of the screen
   */
  async ask(componentProps: DurationQuestion, event?: Event): Promise<ServiceDurationResult | undefined> {
    const [{ PopoverController }, { ServiceDurationPopoverComponent: component }] = await Promise.all([
      import('../../../../platform/overlays/popover-controller'),
      import('./service-duration-popover.component'),
    ]);
    const popover = await this.injector.get(PopoverController).create({
      component,
      componentProps,
      event,
      reference: 'trigger',
      alignment: 'end',
      translucent: true,
      cssClass: 'service-popover',
    });
    await popover.present();
    return (await popover.onDidDismiss<ServiceDurationResult>()).data;
  }
}
