import { inject, Injectable } from '@angular/core';
import { LoadingController } from '@ionic/angular';
import { LocalizationService, TranslatableText } from '../localisation/localization.service';

@Injectable({ providedIn: 'root' })
export class LoadingSpinnerService {
  private readonly overlays = inject(LoadingController);
  private readonly localization = inject(LocalizationService);

  /** Stays until the caller dismisses the overlay that the promise gives. */
  async showLoadingSpinner(text: TranslatableText, backdropDismiss = false): Promise<HTMLIonLoadingElement> {
    const message = this.localization.translate(text);
    const overlay = await this.overlays.create({ message, backdropDismiss, duration: 0 });
    await overlay.present();
    return overlay;
  }
}
