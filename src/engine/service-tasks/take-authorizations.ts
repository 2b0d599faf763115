import { omitKeys } from '../../core/utility/records/records';
import type { RootElements, WorkflowConfigs } from '../../state/oxel/definitions/workflow-definitions';

/** The credentials for other systems by the ids of the operations that call them. */
export type Authorizations = Readonly<Record<string, string>>;

interface Element {
  readonly id: string;
  readonly configs?: WorkflowConfigs;
  readonly flowElements?: Readonly<Record<string, Element>>;
}

/**
 * Takes the credentials out of a workflow: its definitions are kept in the clear, and go along with problem reports.
 */
export function takeAuthorizations(rootElements: RootElements): {
  readonly rootElements: RootElements;
  readonly authorizations: Authorizations;
} {
  const authorizations = new Map<string, string>();

  const cleanAll = <Elements extends Readonly<Record<string, Element>>>(elements: Elements): Elements =>
    Object.fromEntries(Object.entries(elements).map(([id, element]) => [id, clean(element)])) as Elements;

  const clean = (element: Element): Element => {
    const { id, configs, flowElements } = element;
    if (configs?.['Authorization']) authorizations.set(id, String(configs['Authorization']));
    return {
      ...element,
      ...(configs && { configs: omitKeys(configs, ['Authorization']) }),
      ...(flowElements && { flowElements: cleanAll(flowElements) }),
    };
  };

  return { rootElements: cleanAll(rootElements), authorizations: Object.fromEntries(authorizations) };
}
