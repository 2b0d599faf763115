/** Footers fold away while a menu is open over them: its disc never lies on a button. */
type Fold = (isFolded: boolean) => void;

const openMenus = new Set<HTMLElement>();
const footers = new Set<Fold>();

export function foldFootersFor(menu: HTMLElement, isOpen: boolean): void {
  if (isOpen) openMenus.add(menu);
  else openMenus.delete(menu);
  for (const fold of footers) fold(openMenus.size > 0);
}

/** Tells at once and on every change, until the returned function is called. */
export function followOpenMenus(fold: Fold): () => void {
  footers.add(fold);
  fold(openMenus.size > 0);
  return () => footers.delete(fold);
}
