import type { TemplateElement } from '../template/template-element';
import type { MessageRecorder } from './attribute-values';

/** Whether a rule of the type says anything only with a value. */
const needsValue: ReadonlyMap<string | undefined, boolean> = new Map([
  ['0', false],
  ...['1', '2', '3', '4', '5', '6', '7', '8', '9'].map((type) => [type, true] as const),
  ['10', false],
]);

/** The rules of a validation. One that makes no sense is left out: it must not cost more than itself. */
export function usableRules(
  { children }: TemplateElement,
  recorder: MessageRecorder,
): readonly TemplateElement[] {
  return children.filter((rule) => {
    const doubt = doubtAbout(rule);
    if (doubt) recorder.addMessage('warning', doubt, rule);
    return !doubt;
  });
}

function doubtAbout({ type, value }: TemplateElement): string | undefined {
  if (!needsValue.has(type)) return `Unknown validator type "${type}"; skipping it.`;
  return needsValue.get(type) && value === undefined
    ? `Validator of type "${type}" has no value; skipping it.`
    : undefined;
}
