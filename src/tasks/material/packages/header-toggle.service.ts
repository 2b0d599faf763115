import { effect, inject, Injectable, linkedSignal, type Signal } from '@angular/core';
import { HeaderService } from '../../../widgets/header/header.service';

interface ToggleOffer {
  /** The activity whose screen has the button. */
  readonly guid: string;
  readonly isOffered: boolean;
  /** Where it starts. */
  readonly isOn: boolean;
}

/** The button in the page's header that changes between camera and hand. */
@Injectable({ providedIn: 'root' })
export class HeaderToggleService {
  private readonly header = inject(HeaderService);

  /** Whether the camera is chosen. To be called while a screen is made, with which the button goes. */
  create(offer: Signal<ToggleOffer>): Signal<boolean> {
    const isOn = linkedSignal(() => offer().isOffered && offer().isOn);
    effect((onCleanup) => {
      const { guid, isOffered } = offer();
      if (!guid || !isOffered) return;
      this.header.registerActionButtons(guid, [
        {
          id: 'scanner',
          type: 'toggle',
          label: 'packagelist_button_scan',
          trueIconName: 'hand-right-outline',
          falseIconName: 'barcode-sharp',
          // Behind another line of work it is drawn anew.
          state: isOn(),
        },
      ]);
      const taps = this.header
        .getActionButtonsEvents(guid)
        .subscribe((tap) => tap.id === 'scanner' && isOn.set(tap.state === true));
      onCleanup(() => {
        taps.unsubscribe();
        this.header.unregisterActionButtons(guid);
      });
    });
    return isOn.asReadonly();
  }
}
