import { inject, Injectable, Injector } from '@angular/core';
import { LocalizationService, TranslatableText } from '../localisation/localization.service';
import { returnFocus } from '../focus/return-focus';
import { translateToMarkup } from './markup';

@Injectable({ providedIn: 'root' })
export class LoadingSpinnerService {
  private readonly injector = inject(Injector);
  private readonly localization = inject(LocalizationService);

  /** Stays until the caller dismisses the overlay that the promise gives. */
  async showLoadingSpinner(text: TranslatableText, backdropDismiss = false): Promise<HTMLIonLoadingElement> {
    const message = translateToMarkup(this.localization, text);
    const { LoadingController } = await import('@ionic/angular/loading-controller');
    const options = { message, backdropDismiss, duration: 0 };
    const overlay = await this.injector.get(LoadingController).create(options);
    returnFocus(overlay);
    await overlay.present();
    return overlay;
  }
}
