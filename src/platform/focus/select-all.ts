/** So that what is typed takes the place of what stands there: 15 beside a 0 would be 150. */
export function selectAll(field: HTMLInputElement): void {
  const select = (): void => {
    // This and `select` would fetch the focus again, without end where a dialog over the page keeps taking it.
    if (field.matches(':focus')) field.setSelectionRange(0, field.value.length);
  };
  select();
  // iPhones set the caret anew when the finger is lifted.
  field.addEventListener('mouseup', () => setTimeout(select), {
    once: true,
    signal: AbortSignal.timeout(1000),
  });
}
