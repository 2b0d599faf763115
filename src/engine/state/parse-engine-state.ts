import { parseJson } from '../../core/utility/records/json';
import { forgetEmpty } from '../definitions/forget-empty';

interface StoredState {
  readonly instances?: Readonly<Record<string, Record<string, unknown>>>;
}

/**
 * Only what runs has times. A text of the workflow stays one, however much it looks like a time. An earlier version has
 * stored the workflow as it came.
 */
export function parseEngineState(text: string | null): unknown {
  const state = parseJson<StoredState>(text, forgetEmpty);
  for (const instance of Object.values(state?.instances ?? {})) {
    for (const field in instance) {
      if (field.endsWith('Timestamp')) instance[field] = new Date(instance[field] as string);
    }
  }
  return state;
}
