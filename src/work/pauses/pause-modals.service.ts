import { inject, Injectable, Injector, type Type } from '@angular/core';
import { oneAfterAnother } from '../../core/utility/functions/one-after-another';
import { pageOfDay } from '../../platform/overlays/close-dialogs';

/** Opens the forms for pauses. Their code comes with the first one. */
@Injectable({ providedIn: 'root' })
export class PauseModalsService {
  private readonly injector = inject(Injector);
  private readonly open = new Set<HTMLIonModalElement>();
  /** One that nobody waits for any more must be gone before it is asked for anew. */
  private readonly inTurn = oneAfterAnother();
  private timesClosed = 0;

  /** What the form closes with; nothing when the technician goes back or is logged out. */
  async ask<Result>(load: () => Promise<Type<unknown>>, inputs: object): Promise<Result | undefined> {
    const { timesClosed } = this;
    const [{ ModalController }, component] = await Promise.all([
      import('../../platform/overlays/modal-controller'),
      load(),
    ]);
    const isClosed = () => timesClosed !== this.timesClosed;
    const modal = await this.inTurn(async () => {
      // Closed with a call, a question about a forgotten break would count as answered.
      const options = { component, componentProps: { ...inputs }, cssClass: pageOfDay };
      const created = await this.injector.get(ModalController).create(options);
      if (isClosed()) created.remove();
      return created;
    });
    if (isClosed()) return undefined;
    this.open.add(modal);
    await modal.present();
    const { data } = await modal.onDidDismiss<Result>();
    this.open.delete(modal);
    return data;
  }

  closeAll(): void {
    this.timesClosed++;
    for (const modal of this.open) void modal.dismiss();
  }
}
