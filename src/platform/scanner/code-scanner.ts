import { inject, Injectable, Injector } from '@angular/core';

/** Reads a code with the camera. */
@Injectable({ providedIn: 'root' })
export class CodeScanner {
  private readonly injector = inject(Injector);

  /** Nothing when the technician turned back without a code. */
  async scan(): Promise<string | undefined> {
    const [{ ModalController }, { openScannerModal }] = await Promise.all([
      import('../overlays/modal-controller'),
      import('./open-scanner-modal'),
    ]);
    return openScannerModal(this.injector.get(ModalController));
  }
}
