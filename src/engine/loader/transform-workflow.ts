import { base64DecodeUtf8 } from '../../core/utility/files/base64';
import { parseJson } from '../../core/utility/records/json';
import { isPlainObject } from '../../core/utility/values/type-tests';
import type { WorkflowDefinitions } from '../../state/oxel/definitions/workflow-definitions';
import { forgetEmpty } from '../definitions/forget-empty';

/** Reads the document that the server sends as Base64 of its JSON; null when it is no workflow. */
export function transformWorkflow(process: string | null | undefined): WorkflowDefinitions | null {
  const document = parseJson(base64DecodeUtf8(process ?? ''), forgetEmpty);
  return isWorkflow(document) ? document : null;
}

function isWorkflow(document: unknown): document is WorkflowDefinitions {
  return isPlainObject(document) && isPlainObject(document['rootElements']);
}
