import type { TemplateElement } from './template/template-element';

/** What the designer should know of a template. Only an error makes it unusable. */
export interface ConversionMessage {
  readonly severity: 'error' | 'warning' | 'info';
  readonly message: string;
  /** The element, or the text, that the message is about. */
  readonly metadata?: TemplateElement | string;
}
