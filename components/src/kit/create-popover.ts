import { type PopoverOptions } from '@ionic/core/components';

/** Loaded with the first one that opens: a first page has better things to wait for. */
export async function createPopover(options: PopoverOptions): Promise<HTMLIonPopoverElement> {
  const [{ popoverController }, { defineCustomElement }] = await Promise.all([
    import('@ionic/core/components'),
    import('@ionic/core/components/ion-popover.js'),
  ]);
  defineCustomElement();
  return popoverController.create(options);
}
