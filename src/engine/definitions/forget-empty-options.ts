import { overlayGiven } from '../../core/utility/records/overlay-given';
import { isPlainObject } from '../../core/utility/values/type-tests';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';

type Records = Readonly<Record<string, unknown>>;

const options = ['configs', 'parallelProcessConfig'];

/** What the workflow's editor left empty is missing for all who read it: they expect lists, numbers and conditions. */
export function forgetEmptyOptions(rootElements: RootElements): RootElements {
  const changed = changeEach(rootElements, (root) => {
    const { flowElements } = root;
    const elements = isPlainObject(flowElements) && {
      flowElements: changeEach(flowElements, withGivenOptions),
    };
    return { ...withGivenOptions(root), ...elements };
  });
  return changed as RootElements;
}

function withGivenOptions(element: Records): Records {
  return changeEach(element, (given) => overlayGiven({}, given), options);
}

function changeEach(
  records: Records,
  change: (record: Records) => Records,
  names = Object.keys(records),
): Records {
  const found = names
    .map((name) => [name, records[name]] as const)
    .filter(([, record]) => isPlainObject(record));
  return {
    ...records,
    ...Object.fromEntries(found.map(([name, record]) => [name, change(record as Records)])),
  };
}
