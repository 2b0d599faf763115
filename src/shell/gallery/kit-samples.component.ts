/*
 * Supplies the values for a template of control samples and opens the overlays that appear on
 * demand: alerts, a countdown, toasts and a menu. The handlers share one pattern: await `create`,
 * then await `present` on the overlay it returns. None of them reads what the user answers. The
 * countdown is an Angular component and goes through the injected popover controller, while the
 * menu is a custom element and goes through Ionic's own.
 */
import { CUSTOM_ELEMENTS_SCHEMA, ChangeDetectionStrategy, Component, inject } from '@angular/core';
import {
  IonButton,
  IonCheckbox,
  IonInput,
  IonLabel,
  IonSegment,
  IonSegmentButton,
  IonSelect,
  IonSelectOption,
  IonSpinner,
  IonTextarea,
  IonToggle,
  ToastController,
} from '@ionic/angular';
import { popoverController } from '@ionic/core/components';
import { CountdownDialogComponent } from '../../platform/dialogs/countdown-dialog.component';
import { AlertController } from '../../platform/overlays/alert-controller';
import { PopoverController } from '../../platform/overlays/popover-controller';

/**
 * The keys are colours as well as names, so an entry added here also appears in `toastColors`.
 */
const toasts = {
  success: 'The call was updated successfully.',
  warning: 'Package was skipped, please load the packages in the correct order.',
  danger: 'The scanned package is not intended for the current route.',
};

/** The control kit's elements in the states that screens put them in. */
@Component({
  selector: 'oxel-kit-samples',
  imports: [
    IonButton,
    IonCheckbox,
    IonInput,
    IonLabel,
    IonSegment,
    IonSegmentButton,
    IonSelect,
    IonSelectOption,
    IonSpinner,
    IonTextarea,
    IonToggle,
  ],
  templateUrl: './kit-samples.component.html',
  styleUrl: './kit-samples.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class KitSamplesComponent {
  /**
   * Object.keys returns plain strings; the cast restores the literal keys that `toast` accepts.
   * The bare name `toasts` is the constant above, while the injected controller of that name is
   * reached only through `this`.
   */
  protected readonly toastColors = Object.keys(toasts) as (keyof typeof toasts)[];
  protected readonly states = [
    { icon: 'home', text: '--:--', name: 'Incomplete' },
    { icon: 'home', text: '07:30', name: 'Recorded' },
    { icon: 'construct', text: '15:40', name: 'Confirmed' },
    { icon: 'home', text: '13:05', name: 'Fixed' },
    { icon: 'construct', text: '10:20', name: 'On route' },
    { icon: 'construct', text: '10:30', name: 'Arrival' },
    { icon: 'construct', text: '08:00', name: 'Completed' },
    { icon: 'home', text: '08:40', name: 'Customer absent' },
    { icon: 'home', text: '09:10', name: 'Refused' },
    { icon: 'cube', text: '09:30', name: 'Aborted' },
    { icon: 'construct', text: '09:45', name: 'Partly completed' },
    { icon: 'cube', text: '10:00', name: 'Closed' },
  ];

  private readonly alerts = inject(AlertController);
  private readonly popovers = inject(PopoverController);
  private readonly toasts = inject(ToastController);

  protected async ask(...buttons: string[]): Promise<void> {
    const message = 'Do you want to report end of break?';
    // The number of buttons picks the sample: with two the question stands alone, with one or
    // three it gets this header.
    const header = buttons.length === 2 ? undefined : 'Server not reachable';
    // The inner await yields the created alert, the outer one waits until it is presented.
    await (await this.alerts.create({ header, message, buttons })).present();
  }

  protected async prompt(): Promise<void> {
    const inputs = [{ name: 'reasonText', placeholder: 'Reason' }];
    await (await this.alerts.create({ header: 'Why?', inputs, buttons: ['OK'] })).present();
  }

  protected async countDown(): Promise<void> {
    const componentProps = {
      header: 'emergency_timer_expiration_warning_header',
      message: 'emergency_timer_expiration_warning_text',
      button: 'emergency_timer_expiration_warning_cancel_button',
    };
    const cssClass = 'auto-width-class';
    // With backdropDismiss off, a tap beside the popover does not close it.
    const options = { component: CountdownDialogComponent, componentProps, cssClass, backdropDismiss: false };
    await (await this.popovers.create(options)).present();
  }

  protected async toast(color: keyof typeof toasts): Promise<void> {
    // The colour also chooses the text. The duration is in milliseconds, so the toast leaves by
    // itself after four seconds.
    await (
      await this.toasts.create({ color, message: toasts[color], position: 'top', duration: 4000 })
    ).present();
  }

  protected async openMenu(event: Event): Promise<void> {
    const options = [
      { id: 'agenda', icon: 'reorder-three-outline', label: 'Agenda' },
      { id: 'day', icon: 'today-outline', label: 'Day' },
      { id: 'week', icon: 'calendar-outline', label: 'Week' },
    ];
    // `options` is set as a property of the element, because an attribute could hold only text and
    // not an array of objects.
    const component = Object.assign(document.createElement('oxel-context-menu'), { options });
    const cssClass = 'oxel-context-menu-popover';
    // Ionic places the popover by the event handed over here; without it the menu would have no
    // spot to open at.
    await (await popoverController.create({ component, cssClass, event })).present();
  }
}
