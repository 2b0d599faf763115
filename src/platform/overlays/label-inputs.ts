import type { AlertInput } from '@ionic/angular';

/** The kit labels only what is ticked or chosen. What is typed gets its label above: a placeholder goes with the text. */
export function labelInputs(alert: HTMLElement, inputs: readonly AlertInput[]): void {
  if (!inputs.some(({ label }) => label)) return;
  const fields = [...alert.querySelectorAll<HTMLElement>('.alert-input')];
  for (const [index, field] of fields.entries()) {
    const text = inputs[index]?.label;
    if (!text) continue;
    const label = document.createElement('label');
    label.className = 'oxel-field-label';
    label.htmlFor = field.id;
    label.textContent = text;
    field.before(label);
  }
}
