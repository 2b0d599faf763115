/*
 * Builds a chain of process instances from the customer down to a step and checks the name
 * `roundOf` gives that step. The processes inside the call are the only thing that varies.
 */
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import type { Instance, ProcessInstance } from '../../../state/oxel/instances';
import { roundOf } from './round-of';

const rootElements = workflowOf(
  processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_A > End'),
  processOf('Sub_Device', { configs: { mainEntity: 'Object' } }, 'Start > User_A > End'),
  processOf('Sub_Check', { configs: { mainEntity: 'Task' } }, 'Start > User_A > End'),
);

/** Of a step in these processes, the innermost last. */
function roundIn(...processes: readonly Partial<ProcessInstance>[]): string {
  const customer = { id: 'Customer', impl: 'customer-base-process', entityId: 9 };
  const call = { id: 'Sub_Call', impl: 'call-process', entityId: 17 };
  // Each process gets its position as guid and the one before as parent. These come after the
  // spread, so no case can break the chain, while it may replace the default `impl`.
  const chain = [customer, call, ...processes].map((process, at) => ({
    impl: 'container-process',
    pendingActivityGuids: [],
    ...process,
    guid: `${at}`,
    parentGuid: at ? `${at - 1}` : '',
  }));
  const step = { guid: 'step', parentGuid: `${chain.length - 1}` };
  const instances = [...chain, step].map((instance) => [instance.guid, instance as unknown as Instance]);
  return roundOf(Object.fromEntries(instances), rootElements, 'step');
}

const device = { id: 'Sub_Device', entityId: 50 };
/**
 * Works on the `Task` itself, which adds no record to the name, so only its loop counter can show.
 */
const check = (loopCounter: number) => ({ id: 'Sub_Check', entityId: 17, loopCounter });

// Counters start at 0 and are named from 1, but left out while all are 0. With 1 outside and 0
// inside, both appear: "2-1".
it.each([
  ['of the call itself', roundIn(), ''],
  ['for a device', roundIn(device), '50'],
  ['in the first round of a loop', roundIn(check(0)), ''],
  ['in the second one', roundIn(check(1)), '2'],
  ['in the second one for a device', roundIn(device, check(1)), '50-2'],
  ['in a loop within another', roundIn(check(1), check(0)), '2-1'],
])('names the round of a step %s', (_where, round, expected) => {
  expect(round).toBe(expected);
});
