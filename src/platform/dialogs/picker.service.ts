import { inject, Injectable } from '@angular/core';
import { ModalController } from '../overlays/modal-controller';
import { LocalizationService } from '../localisation/localization.service';
import { PickerComponent, PickerOption } from './picker.component';

@Injectable({ providedIn: 'root' })
export class PickerService {
  private readonly modals = inject(ModalController);
  private readonly localization = inject(LocalizationService);

  /** The chosen option, or null when the user cancels. The question is a translation key, for a screen reader. */
  async showPicker<Option extends PickerOption>(
    options: readonly Option[],
    question: string,
  ): Promise<Option | null> {
    const modal = await this.modals.create({
      component: PickerComponent,
      componentProps: {
        options,
        okText: this.localization.translate('global_label_button_ok'),
        cancelText: this.localization.translate('global_label_button_cancel'),
      },
      cssClass: 'sheet',
      htmlAttributes: { 'aria-label': this.localization.translate(question) },
      backdropDismiss: false,
      keyboardClose: false,
    });
    await modal.present();
    return (await modal.onDidDismiss<Option | null>()).data ?? null;
  }
}
