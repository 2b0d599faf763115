/** The texts that `$type` carries in workflow documents and on the engine's instances. */
export enum BpmnElementType {
  BoundaryEvent = 'bpmn:BoundaryEvent',
  CallActivity = 'bpmn:CallActivity',
  CancelEvent = 'bpmn:CancelEventDefinition',
  ConditionalEvent = 'bpmn:ConditionalEventDefinition',
  EndEvent = 'bpmn:EndEvent',
  EventBasedGateway = 'bpmn:EventBasedGateway',
  /** Only on instances: a process started inside an event sub-process. */
  EventSubProcess = 'bpmn:EventSubProcess',
  ExclusiveGateway = 'bpmn:ExclusiveGateway',
  ExtensionElements = 'bpmn:ExtensionElements',
  Gateway = 'bpmn:Gateway',
  IntermediateCatchEvent = 'bpmn:IntermediateCatchEvent',
  IntermediateThrowEvent = 'bpmn:IntermediateThrowEvent',
  MessageEvent = 'bpmn:MessageEventDefinition',
  /** Only on instances: a process started by an event beside its parent. */
  ParallelProcess = 'bpmn:ParallelProcess',
  Process = 'bpmn:Process',
  SequenceFlow = 'bpmn:SequenceFlow',
  ServiceTask = 'bpmn:ServiceTask',
  SignalEvent = 'bpmn:SignalEventDefinition',
  StartEvent = 'bpmn:StartEvent',
  SubProcess = 'bpmn:SubProcess',
  TimerEvent = 'bpmn:TimerEventDefinition',
  UserTask = 'bpmn:UserTask',
}

export type EventDefinitionType =
  | BpmnElementType.CancelEvent
  | BpmnElementType.ConditionalEvent
  | BpmnElementType.MessageEvent
  | BpmnElementType.SignalEvent
  | BpmnElementType.TimerEvent;

export const eventDefinitionTypes: readonly EventDefinitionType[] = [
  BpmnElementType.CancelEvent,
  BpmnElementType.ConditionalEvent,
  BpmnElementType.MessageEvent,
  BpmnElementType.SignalEvent,
  BpmnElementType.TimerEvent,
];
