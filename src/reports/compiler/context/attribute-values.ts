import type { ConversionMessage } from '../conversion-message';
import type { TemplateElement } from '../template/template-element';

export interface MessageRecorder {
  addMessage(
    severity: ConversionMessage['severity'],
    message: string,
    metadata?: ConversionMessage['metadata'],
  ): void;
}

/** The attributes that hold a value of the kind. */
type AttributeName = Exclude<keyof TemplateElement, '$type' | 'pages' | 'children' | 'cmplx'>;

/*
 * An attribute that is missing or blank gives nothing, and so does one that can't be read; the designer is told of it.
 */

export function readInteger(
  element: TemplateElement,
  name: AttributeName,
  recorder: MessageRecorder,
): number | undefined {
  return readValue(element, name, recorder, 'integer', (text) =>
    /^-?\d+$/.test(text) ? Number(text) : undefined,
  );
}

/** "12,5" is read as "12.5". */
export function readNumber(
  element: TemplateElement,
  name: AttributeName,
  recorder: MessageRecorder,
): number | undefined {
  return readValue(element, name, recorder, 'numeric', toNumber);
}

export function readBoolean(
  element: TemplateElement,
  name: AttributeName,
  recorder: MessageRecorder,
): boolean | undefined {
  return readValue(
    element,
    name,
    recorder,
    'boolean',
    (text) => ({ true: true, false: false })[text.toLowerCase()],
  );
}

/** A flag that is off is as good as none. */
export function readFlag(
  element: TemplateElement,
  name: AttributeName,
  recorder: MessageRecorder,
): true | undefined {
  return readBoolean(element, name, recorder) || undefined;
}

export function toNumber(text: string): number | undefined {
  return /^-?\d+([.,]\d+)?$/.test(text) ? Number(text.replace(',', '.')) : undefined;
}

function readValue<T>(
  element: TemplateElement,
  name: AttributeName,
  recorder: MessageRecorder,
  kind: string,
  read: (text: string) => T | undefined,
): T | undefined {
  const given = element[name];
  const text = given?.trim();
  if (!text) return undefined;
  const value = read(text);
  if (value === undefined)
    recorder.addMessage('warning', `Ignored invalid ${kind} string "${given}".`, element);
  return value;
}
