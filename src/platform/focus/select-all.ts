/** So that what is typed takes the place of what stands there: 15 beside a 0 would be 150. */
export function selectAll(field: HTMLInputElement): void {
  const select = (): void => {
    // This and `select` would fetch the focus again, without end where a dialog over the page keeps taking it.
    if (field.matches(':focus')) field.setSelectionRange(0, field.value.length);
  };
  select();
  field.addEventListener('mouseup', () => selectAfterwards(field, select), {
    once: true,
    signal: AbortSignal.timeout(1000),
  });
}

/**
 * iPhones set the caret anew when the finger is lifted. On a busy phone the first digit may come before the timer, which
 * would then select it for the second one to replace.
 */
function selectAfterwards(field: HTMLInputElement, select: () => void): void {
  const selectOnce = (): void => {
    clearTimeout(timer);
    field.removeEventListener('keydown', selectOnce);
    select();
  };
  const timer = setTimeout(selectOnce);
  field.addEventListener('keydown', selectOnce);
}
