import type { EntityId, EntityRecord } from '../../../core/entities/entity-slice';
import type { ConditionNode } from '../../../state/oxel/definitions/condition-node';
import type { FlowElement } from '../../../state/oxel/definitions/workflow-definitions';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import type { ProcessInstance } from '../../../state/oxel/instances';
import type { WorkLevel } from '../../../state/oxel/work-levels';
import type { TaskOutput } from '../../../state/oxel/task-output';

/** What the engine's decisions need to know of the records, texts and conditions around it. Asking changes nothing. */
export interface EngineWorld {
  getRecord(entityName: string, id: EntityId): EntityRecord | null | undefined;
  /** The number of the logged-in resource. */
  getActiveResourceNr(): EntityId | null | undefined;
  /** The record of a type that a step means which has these around it. */
  getRecordAt(levels: readonly WorkLevel[], entityName: string): EntityRecord | null | undefined;
  getEntitiesByContext(context: LookupContext, entityName: string): readonly EntityRecord[];
  isConditionTrue(condition: ConditionNode, readValue: ConditionReader): boolean;
  /** Why a step would be an empty page; undefined for one that can be shown. */
  whyEmpty(step: FlowElement): string | undefined;
  /** For the log: the workflow goes on all the same. */
  tellMistake(message: string): void;
  renderText(text: WorkflowText, context: LookupContext, output: TaskOutput | null): string;
  /** Only this device has something of the call whose process comes to its end. */
  isToBeSettled(process: ProcessInstance): boolean;
}

/** Where records are looked up: in a process that the stores know, or for one chosen record. */
export interface LookupContext {
  readonly parentGuid?: string;
  readonly selectedEntityName?: string;
  readonly selectedEntityId?: EntityId;
  readonly resolveList?: boolean;
}

/** Gives what a name in a condition stands for; a quantified name stands for all records of its type. */
export type ConditionReader = (entityName: string, property: string, quantified: boolean) => unknown;
