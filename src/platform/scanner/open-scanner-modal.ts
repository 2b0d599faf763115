import type { ModalController } from '../overlays/modal-controller';
import { ScannerWithToolbarComponent } from './scanner-with-toolbar.component';

/** The scanned code, or nothing when the user went back. */
export async function openScannerModal(modals: ModalController): Promise<string | undefined> {
  const modal = await modals.create({ component: ScannerWithToolbarComponent, cssClass: 'scanner-modal' });
  await modal.present();
  return (await modal.onDidDismiss<string>()).data;
}
