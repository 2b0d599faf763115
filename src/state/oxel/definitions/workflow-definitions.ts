import type { ConditionNode } from './condition-node';
import type { WorkflowText } from './workflow-text';

/** The downloaded workflow document. */
export interface WorkflowDefinitions {
  readonly rootElements: RootElements;
  /** Only the keys count: the entity types that the workflow needs. */
  readonly requiredEntities?: Readonly<Record<string, unknown>>;
  /** The older form of `requiredEntities`. */
  readonly entities?: readonly string[];
}

/** In the order of the document: the first process is the root process. */
export type RootElements = Readonly<Record<string, ProcessDefinition>>;

/** In the order of the document: it decides between several start and end events. */
export type FlowElements = Readonly<Record<string, FlowElement>>;

/** The options of a screen, an operation or a process; their reader knows their shape. */
export type WorkflowConfigs = Readonly<Record<string, unknown>>;

export interface ProcessDefinition {
  readonly id: string;
  readonly $type: string;
  readonly name?: string;
  /** The kind of process screen: "root-process", "call-process" and so on. */
  readonly impl?: string;
  readonly configs?: WorkflowConfigs;
  readonly flowElements?: FlowElements;
  /** The process runs several times whenever it is called. */
  readonly loopCharacteristics?: LoopCharacteristics;
  readonly triggeredByEvent?: boolean;
  readonly layoutTemplates?: LayoutTemplates;
}

export interface LoopCharacteristics {
  readonly loopCardinality?: { readonly body?: WorkflowText };
}

export interface FlowElement {
  readonly id: string;
  readonly $type: string;
  readonly name?: string;
  /** Ids of the sequence flows that leave the element. */
  readonly outgoing?: readonly string[];
  /** The screen of a user task, the operation of a service task, the process kind of a call activity. */
  readonly impl?: string;
  readonly configs?: WorkflowConfigs;
  readonly layoutTemplates?: LayoutTemplates;
  readonly eventDefinitions?: readonly EventDefinition[];
  readonly parallelProcessConfig?: ParallelProcessConfig;
  /** The root element that a call activity starts. */
  readonly calledElement?: string;
  /** The sequence flow that a gateway takes when no condition holds. */
  readonly default?: string;
  /** The activity that a boundary event sits on. */
  readonly attachedToRef?: string;
  /** The element that a sequence flow leads to. */
  readonly targetRef?: string;
  readonly conditionExpression?: ConditionNode;
  readonly triggeredByEvent?: boolean;
}

/** Layout templates by role: "base", "detail", "listItem" and so on; the layout renderer knows their shape. */
export type LayoutTemplates = Readonly<Record<string, unknown>>;

export interface EventDefinition {
  readonly $type: string;
  /** Of a timer: an ISO 8601 duration, possibly as a template. */
  readonly timeDuration?: { readonly body?: WorkflowText };
  /** Of a conditional event. */
  readonly condition?: ConditionNode;
}

export interface ParallelProcessConfig {
  /** The place of the process among its siblings in the side menu. */
  readonly navOrder?: number | string;
  readonly label?: string;
  /** While one of these elements is current, the side menu doesn't offer the process. */
  readonly excludedActivities?: readonly string[];
  /** The start event that a signal throw event starts. */
  readonly signalThrowEventLink?: string;
}
