import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import type { ConditionNode } from '../../state/oxel/definitions/condition-node';
import type {
  FlowElement,
  ProcessDefinition,
  RootElements,
} from '../../state/oxel/definitions/workflow-definitions';

/**
 * Writes a process as lines of element names, "Start > User_A > Gate > End". The beginning of a name tells its type;
 * " if x" behind a line lets its first flow hold while the last output has `x`, and " else" makes it the default.
 */
export function processOf(id: string, options: Partial<ProcessDefinition>, lines: string): ProcessDefinition {
  const elements: Record<string, Mutable<FlowElement>> = {};
  for (const line of lines.trim().split('\n')) addLine(elements, line.trim());
  const $type = id.startsWith('Sub') ? BpmnElementType.SubProcess : BpmnElementType.Process;
  return { id, $type, impl: 'container-process', flowElements: elements, ...options };
}

export function workflowOf(...processes: ProcessDefinition[]): RootElements {
  return Object.fromEntries(processes.map((process) => [process.id, process]));
}

type Mutable<T> = { -readonly [Key in keyof T]: T[Key] };

const typesByBeginning: readonly (readonly [string, Partial<FlowElement>])[] = [
  ['Start_Timer', startedBy(BpmnElementType.TimerEvent)],
  ['Start_Signal', startedBy(BpmnElementType.SignalEvent)],
  ['Start_Message', startedBy(BpmnElementType.MessageEvent)],
  ['Start', { $type: BpmnElementType.StartEvent }],
  ['User', { $type: BpmnElementType.UserTask, impl: 'confirmation' }],
  ['Service', { $type: BpmnElementType.ServiceTask, impl: 'sync-data' }],
  ['State4', reportsState(4)],
  ['State6', reportsState(6)],
  ['CallTask', { $type: BpmnElementType.CallActivity, impl: 'call-process' }],
  ['Call', { $type: BpmnElementType.CallActivity, impl: 'container-process' }],
  ['Sub', { $type: BpmnElementType.SubProcess, triggeredByEvent: true }],
  ['Gate', { $type: BpmnElementType.ExclusiveGateway }],
  ['Wait', { $type: BpmnElementType.EventBasedGateway }],
  ['Catch', { $type: BpmnElementType.IntermediateCatchEvent }],
  ['Throw', { $type: BpmnElementType.IntermediateThrowEvent }],
  ['Cancel', boundaryEvent(BpmnElementType.CancelEvent)],
  ['Timer', boundaryEvent(BpmnElementType.TimerEvent)],
  ['End', { $type: BpmnElementType.EndEvent }],
];

function addLine(elements: Record<string, Mutable<FlowElement>>, line: string): void {
  const [, names, condition, otherwise] = /^(.*?)(?: if (\w+)| (else))?$/.exec(line) ?? [];
  const way = names.split(' > ').map((name) => addElement(elements, name));
  way.slice(1).forEach((target, index) => {
    const source = way[index];
    const id = `Flow_${source.id}_${target.id}`;
    elements[id] = { id, $type: BpmnElementType.SequenceFlow, targetRef: target.id };
    source.outgoing = [...new Set(source.outgoing).add(id)];
    if (index > 0) return;
    if (condition) elements[id].conditionExpression = outputHas(condition);
    if (otherwise) source.default = id;
  });
}

/** "Call_A:Sub_B" calls a process, "Timer_A@User_A" sits on an activity, "Throw_A:Start_B" starts a signal's process. */
function addElement(elements: Record<string, Mutable<FlowElement>>, name: string): Mutable<FlowElement> {
  const [, id, called, attachedToRef] = /^(\w+)(?::(\w+))?(?:@(\w+))?$/.exec(name) ?? [];
  const [, type] = typesByBeginning.find(([beginning]) => id.startsWith(beginning)) ?? [];
  elements[id] ??= { id, $type: '', ...type };
  if (attachedToRef) elements[id].attachedToRef = attachedToRef;
  if (called && id.startsWith('Call')) elements[id].calledElement = called;
  if (called && id.startsWith('Throw')) {
    elements[id].eventDefinitions = [{ $type: BpmnElementType.SignalEvent }];
    elements[id].parallelProcessConfig = { signalThrowEventLink: called };
  }
  return elements[id];
}

function startedBy($type: BpmnElementType): Partial<FlowElement> {
  return { $type: BpmnElementType.StartEvent, eventDefinitions: [{ $type }] };
}

function reportsState(State: number): Partial<FlowElement> {
  return { $type: BpmnElementType.ServiceTask, impl: 'set-call-state', configs: { State } };
}

function boundaryEvent($type: BpmnElementType): Partial<FlowElement> {
  return { $type: BpmnElementType.BoundaryEvent, eventDefinitions: [{ $type }] };
}

function outputHas(property: string): ConditionNode {
  return { _type: 'TRUTHY_CHECK', v: { _type: 'PROPERTY_VALUE', e: 'Output', p: property } };
}
