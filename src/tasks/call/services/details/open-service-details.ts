import type { SCService } from '../../../../core/entities/entity-types';
import type { ModalController } from '../../../../platform/overlays/modal-controller';

/** A tap outside closes it, too. */
export async function openServiceDetails(
  modals: ModalController,
  service: SCService,
  serviceGroupName = '',
): Promise<void> {
  const { ServiceDetailsModalComponent } = await import('./service-details-modal.component');
  const modal = await modals.create({
    component: ServiceDetailsModalComponent,
    componentProps: { service, serviceGroupName },
    cssClass: 'sheet',
  });
  await modal.present();
}
