import { inject, Injectable, Injector } from '@angular/core';
import { LocalizationService, TranslatableText } from '../localisation/localization.service';
import { escapeMarkup, translateToMarkup } from './markup';

export interface ToastNotificationOptions {
  /** Shown as it is. */
  header?: string;
  color?: ToastColor;
  duration?: number;
  position?: 'top' | 'bottom';
  noTranslation?: boolean;
  cssClass?: string;
}

export type ToastColor = 'success' | 'warning' | 'danger' | 'note';

@Injectable({ providedIn: 'root' })
export class ToastNotificationService {
  private readonly injector = inject(Injector);
  private readonly localization = inject(LocalizationService);

  /** Each colour brings its symbol along. */
  async showToast(text: TranslatableText, options: ToastNotificationOptions = {}): Promise<void> {
    const {
      noTranslation = false,
      color = 'success',
      duration = 4000,
      position = 'top',
      header,
      // The buttons below stay free: what has failed may be tried again.
      cssClass = position === 'bottom' ? 'above-footer' : undefined,
    } = options;
    const message =
      noTranslation && typeof text === 'string'
        ? escapeMarkup(text)
        : translateToMarkup(this.localization, text);
    const { ToastController } = await import('@ionic/angular/toast-controller');
    const toasts = this.injector.get(ToastController);
    const toast = await toasts.create({ header, message, duration, color, position, cssClass });
    await toast.present();
    // It lies over the menu and the cross. A tap while it still comes was meant for those, and leaves it to be read.
    toast.onclick = () => void toast.dismiss();
  }
}
