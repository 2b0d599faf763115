const shown = new Set<HTMLElement>();

/** While a bar floats over the page, footers and lists keep the room below their last line free for it. */
export function reserveRoomFor(bar: HTMLElement, isShown: boolean): void {
  if (isShown) shown.add(bar);
  else shown.delete(bar);
  const { style } = document.documentElement;
  if (shown.size > 0) style.setProperty('--oxel-floating-reserve', 'var(--look-floating-bar-reserve)');
  else style.removeProperty('--oxel-floating-reserve');
}
