import { parseJson } from '../../../core/utility/records/json';
import { hasMessage } from '../../../core/utility/values/has-message';
import { ownMember } from '../../../expressions/conditions/own-member';
import type { TaskOutput } from '../../../state/oxel/task-output';
import { contentKindOf, type ExternalCall, parseXml } from './external-call';

export interface ExternalAnswer {
  readonly status?: number | null;
  readonly statusText: string;
  /** A text, or what the phone's client has made of it. */
  readonly data?: unknown;
}

export interface ExternalCallOutput extends TaskOutput {
  /** -1 when no answer came. */
  readonly Status: number;
  readonly StatusText: string;
  readonly Data?: Readonly<Record<string, unknown>>;
}

/** What the workflow learns of the answer. */
export function readAnswer(
  call: ExternalCall,
  { status, statusText, data }: ExternalAnswer,
): ExternalCallOutput {
  const Status = status === undefined ? -1 : (status ?? 0);
  const StatusText = statusText || (hasMessage(data) ? String(data.message ?? '') : '');
  const isUsable = Status >= 200 && Status <= 300 && Boolean(call.ResponseDataPaths?.length);
  if (!isUsable) return { Status, StatusText };
  try {
    return { Status, StatusText, Data: getDataFromResponse(call, data) };
  } catch (error) {
    return { Status, StatusText: `${StatusText}\n${error}` };
  }
}

/** Each value stands under the last name of its path. */
function getDataFromResponse({ Accept, ResponseDataPaths }: ExternalCall, data: unknown) {
  const paths = (ResponseDataPaths ?? []).map(({ Path }) => Path.split('.'));
  switch (contentKindOf(Accept)) {
    case 'json': {
      const answer = typeof data === 'string' ? parseJson(data) : data;
      return Object.fromEntries(paths.map((path) => [path.at(-1), path.reduce(ownMember, answer)]));
    }
    case 'xml': {
      const answer = parseXml(String(data ?? ''));
      return Object.fromEntries(paths.flatMap((path) => textsOf(answer, path.at(-1) ?? '')));
    }
    default:
      return {};
  }
}

/** XML counts all elements of the name, wherever they stand. */
function textsOf(answer: Document, name: string): [string, string[]][] {
  const texts = Array.from(answer.getElementsByTagName(name), ({ textContent }) => textContent ?? '');
  return texts.length ? [[name, texts]] : [];
}
