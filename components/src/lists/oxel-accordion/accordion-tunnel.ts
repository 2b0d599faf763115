import { type EntryKeys } from './open-entries';

/**
 * Carries the open entries from an accordion to its summaries and details, whatever lies between them.
 * Those outside any accordion get what was published last.
 */
type Take = (open: EntryKeys) => void;

const subscribers = new Map<HTMLElement, Take>();
const published = new WeakMap<Element, EntryKeys>();
let latest: EntryKeys = new Set();

const accordionOf = (element: HTMLElement) => element.closest<HTMLElement>('oxel-accordion');

export function publishOpenEntries(accordion: HTMLElement, open: EntryKeys): void {
  published.set(accordion, open);
  latest = open;
  for (const [element, take] of subscribers) {
    if ([accordion, null].includes(accordionOf(element))) take(open);
  }
}

/** Gives what stands now at once, and every change from then on. */
export function followOpenEntries(element: HTMLElement, take: Take): void {
  const accordion = accordionOf(element);
  subscribers.set(element, take);
  take((accordion && published.get(accordion)) ?? latest);
}

export const leaveOpenEntries = (element: HTMLElement) => void subscribers.delete(element);
