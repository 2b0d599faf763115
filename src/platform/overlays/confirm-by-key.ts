/** The key that ends typing also answers: phones show it where the keyboard hides the button. */
export function confirmByKey(alert: HTMLElement): void {
  alert.addEventListener('keydown', ({ key, target }) => {
    if (key !== 'Enter' || !(target instanceof HTMLInputElement)) return;
    const answers = alert.querySelectorAll<HTMLElement>('.alert-button:not(.alert-button-role-cancel)');
    [...answers].at(-1)?.click();
  });
}
