import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';

/** How a workflow describes the call of another system. Its credential is kept apart. */
export interface ExternalCall {
  readonly Method?: string;
  readonly URL?: string;
  readonly ContentType?: string;
  /** Also tells how the answer is read. */
  readonly Accept?: string;
  readonly SOAPAction?: string;
  /** Seconds. */
  readonly Timeout?: number | string;
  readonly Body?: WorkflowText;
  /** The parts of the answer that the workflow wants to keep. */
  readonly ResponseDataPaths?: readonly { readonly Path: string }[];
}

export type ContentKind = 'json' | 'xml' | 'text';

/** Reads "text/xml; charset=utf-8" and "application/problem+json" too. */
export function contentKindOf(contentType = ''): ContentKind {
  const [mediaType] = contentType.toLowerCase().split(';');
  const kind = /[/+](json|xml)\s*$/.exec(mediaType)?.[1];
  return kind === 'json' || kind === 'xml' ? kind : 'text';
}

export function isValidXml(text: string): boolean {
  return parseXml(text).querySelector('parsererror') === null;
}

export function parseXml(text: string): Document {
  return new DOMParser().parseFromString(text, 'text/xml');
}
