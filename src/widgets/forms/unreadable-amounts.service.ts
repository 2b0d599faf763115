import { DOCUMENT, inject, Injectable } from '@angular/core';
import { ToastNotificationService } from '../../platform/dialogs/toast-notification.service';

/** Says how to write an amount that can't be read. The fields for amounts stand on many screens, and have no texts. */
@Injectable({ providedIn: 'root' })
export class UnreadableAmountsService {
  private readonly document = inject(DOCUMENT);
  private readonly toasts = inject(ToastNotificationService);

  observe(): void {
    this.document.addEventListener('unreadableAmount', (event) => {
      const { example: Example, isWhole } = (event as CustomEvent<{ example: string; isWhole: boolean }>)
        .detail;
      const mistake = isWhole ? 'global_value_integer_error' : { key: 'global_value_number_error', Example };
      void this.toasts.showToast(mistake, { color: 'danger' });
    });
  }
}
