import { returnFocus } from '../focus/return-focus';

interface Overlay extends HTMLElement {
  present(): Promise<void>;
  onDidDismiss(): Promise<unknown>;
}

interface OverlayOptions {
  /** Or the message: what tells one dialog from another. */
  readonly component: unknown;
  readonly backdropDismiss?: boolean;
}

/** What is about to open; null until its element is there. */
const opening = new Map<unknown, Overlay | null>();

/**
 * Every dialog opens by way of this. A busy phone shows one so late that the technician taps again, and then once more
 * over itself. Who asks again for one that is about to open gets one that has been left at once. A question that can't
 * be left is asked of each.
 */
export async function createOnce<Kind extends Overlay>(
  { component, backdropDismiss }: OverlayOptions,
  make: () => Promise<Kind>,
): Promise<Kind> {
  const create = async () => {
    const overlay = await make();
    returnFocus(overlay);
    return overlay;
  };
  if (backdropDismiss === false) return create();
  if (isOpening(component)) return leftAtOnce as unknown as Kind;
  opening.set(component, null);
  const end = () => opening.delete(component);
  try {
    const overlay = await create();
    opening.set(component, overlay);
    const present = overlay.present.bind(overlay);
    overlay.present = () => present().finally(end);
    return overlay;
  } catch (error) {
    end();
    throw error;
  }
}

/** One that was taken away again without having been shown is not. */
function isOpening(component: unknown): boolean {
  const overlay = opening.get(component);
  return overlay === null || !!overlay?.isConnected;
}

const leftAtOnce = {
  present: async () => undefined,
  onWillDismiss: async () => ({}),
  onDidDismiss: async () => ({}),
  dismiss: async () => false,
  remove: () => undefined,
};
