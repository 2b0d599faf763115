import type { FlowElement } from '../../state/oxel/definitions/workflow-definitions';
import { findCancelEvent } from './cancel-event';
import { findStartEvent } from './flow-graph';

const startEvent = (id: string, fields: Partial<FlowElement>) => ({
  id,
  $type: 'bpmn:StartEvent',
  ...fields,
});
const cancelEvent = (id: string, fields: Partial<FlowElement>) => ({
  id,
  $type: 'bpmn:BoundaryEvent',
  attachedToRef: 'Call',
  ...fields,
});

describe('the elements of a process', () => {
  it('start at the first event that nothing has to fire', () => {
    const elements = {
      a: startEvent('a', {}),
      b: startEvent('b', { outgoing: ['x'], eventDefinitions: [{ $type: 'bpmn:TimerEventDefinition' }] }),
      c: startEvent('c', { outgoing: ['x'], eventDefinitions: [{ $type: 'bpmn:ErrorEventDefinition' }] }),
      d: startEvent('d', { outgoing: ['x'] }),
    };
    expect(findStartEvent(elements)?.id).toBe('c');
  });

  it('are left by the event defined for it before one that is only called so', () => {
    const elements = {
      named: cancelEvent('named', { impl: 'CancelEvent' }),
      defined: cancelEvent('defined', { eventDefinitions: [{ $type: 'bpmn:CancelEventDefinition' }] }),
    };
    expect(findCancelEvent(elements, 'Call')?.id).toBe('defined');
    expect(findCancelEvent({ named: elements.named }, 'Call')?.id).toBe('named');
    expect(findCancelEvent(elements, 'Other')).toBeNull();
  });
});
