import { parseJson } from '../../core/utility/records/json';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import { forgetEmptyOptions } from '../definitions/forget-empty-options';

interface StoredState {
  readonly definitions?: { readonly rootElements: RootElements };
  readonly instances?: Readonly<Record<string, Record<string, unknown>>>;
}

/** Only what runs has times. A text of the workflow stays one, however much it looks like a time. */
export function parseEngineState(text: string | null): unknown {
  const state = parseJson<StoredState>(text);
  for (const instance of Object.values(state?.instances ?? {})) {
    for (const field in instance) {
      if (field.endsWith('Timestamp')) instance[field] = new Date(instance[field] as string);
    }
  }
  if (!state?.definitions) return state;
  // An earlier version has stored them as they came.
  return { ...state, definitions: { rootElements: forgetEmptyOptions(state.definitions.rootElements) } };
}
