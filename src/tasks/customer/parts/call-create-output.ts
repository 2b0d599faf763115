import type { CallCreateOutput } from '../../../state/oxel/task-output';

/** Hands a call to the step that fetches it from the server. */
export function callCreateOutput(CallId: number, Id = String(CallId)): CallCreateOutput {
  return { Type: 'CallCreateOutput', Id, CallId };
}
