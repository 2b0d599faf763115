/** The bars that float over the page, with their heights. */
const shown = new Map<HTMLElement, number>();

/** While a bar floats over the page, footers and lists keep the room below their last line free for it. */
export function reserveRoomFor(bar: HTMLElement, height: number): void {
  shown.set(bar, height);
  reserve();
}

export function freeRoomOf(bar: HTMLElement): void {
  shown.delete(bar);
  reserve();
}

function reserve(): void {
  const { style } = document.documentElement;
  if (shown.size === 0) {
    style.removeProperty('--oxel-floating-reserve');
    return;
  }
  const height = `${Math.max(...shown.values())}px`;
  const room = `calc(var(--look-floating-bar-reserve) - var(--look-floating-bar-height) + ${height})`;
  style.setProperty('--oxel-floating-reserve', room);
}
