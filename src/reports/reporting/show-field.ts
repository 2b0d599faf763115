/** Moves a field into sight, out of a group that was folded up. */
export function showField(page: HTMLElement, outputId: string): void {
  const name = CSS.escape(outputId);
  const field = page.querySelector(`[id="${name}"], [data-test-id="${name}"]`);
  const group = field?.closest<HTMLElement & { expanded: boolean }>('oxel-group');
  // The group only follows changes: as far as the page knows it was open all the time.
  if (group) for (const isOpen of [false, true]) group.expanded = isOpen;
  field?.scrollIntoView({ block: 'center', behavior: 'smooth' });
}
