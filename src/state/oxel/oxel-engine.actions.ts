import type { EntityId } from '../../core/entities/entity-slice';
import type { FlowElement, WorkflowDefinitions } from './definitions/workflow-definitions';
import type { InstancePatch } from './instances';
import type { TaskOutput } from './task-output';

export class FinishActivity {
  static readonly type = '[OxelEngine] Finish Activity';

  constructor(
    readonly guid: string,
    readonly output?: TaskOutput,
    readonly activeId?: EntityId | null,
  ) {}
}

export class UpdateDefinitions {
  static readonly type = '[OxelEngine] Update Definitions';

  constructor(
    readonly defs: WorkflowDefinitions,
    readonly processNo: number,
    readonly processVersion: number,
  ) {}
}

export class UpdateFlowElementDefinitions {
  static readonly type = '[OxelEngine] Update Flow Element Definitions';

  constructor(
    readonly flowElementId: string,
    readonly flowElementDefinition: Partial<FlowElement>,
  ) {}
}

export interface ContinueProcessContext {
  readonly guid: string;
  /** The element behind which the process goes on; it stays on its own path without one. */
  readonly activityId?: string;
  /** A continue without it makes the process editable. */
  readonly readOnly?: boolean;
  readonly parallelProcessesToActivate?: readonly InstancePatch[];
}

export class ContinueProcess {
  static readonly type = '[OxelEngine] Continue Process';

  constructor(readonly ctx: ContinueProcessContext) {}
}

export class SetCallProcessItemReadOnly {
  static readonly type = '[Oxel Engine] Set CallProcessItem ReadOnly';

  /** @param readOnlyMap from the guid of a call process to whether its call may only be looked at there */
  constructor(readonly readOnlyMap: Readonly<Record<string, boolean>>) {}
}

export interface StartProcessContext {
  /** The root element to run. */
  readonly id: string;
  readonly startEventId?: string;
  readonly parentGuid?: string;
  readonly lastTaskOutput?: TaskOutput | null;
  readonly readOnly?: boolean;
  readonly cancelable?: boolean;
  readonly parallelProcessesToActivate?: readonly InstancePatch[];
}

export class StartProcess {
  static readonly type = '[OxelEngine] Start Process';

  constructor(readonly ctx: StartProcessContext) {}
}

export class FinishProcess {
  static readonly type = '[OxelEngine] Finish Process';

  /** @param deleteInstance the server removed the record that the process works on */
  constructor(
    readonly guid: string,
    readonly deleteInstance = false,
  ) {}
}

export class SetProcessTitle {
  static readonly type = '[OxelEngine] Set Process Title';

  constructor(
    readonly guid: string,
    readonly title: string,
  ) {}
}

export class RenumberRecord {
  static readonly type = '[OxelEngine] Renumber Record';

  /** The office has given a record that was made here its number. */
  constructor(
    readonly entityName: string,
    readonly from: EntityId,
    readonly to: EntityId,
  ) {}
}

export class CancelProcess {
  static readonly type = '[OxelEngine] Cancel Process';
}

export class RegisterEntities {
  static readonly type = '[OxelEngine] Register Entities';

  constructor(readonly entities: readonly string[]) {}
}

export class StartRootProcess {
  static readonly type = '[OxelEngine] Start Root Process';
}

export class SetCurrentActivityIndex {
  static readonly type = '[OxelEngine] SetCurrentActivityIndex';

  constructor(
    readonly guid: string,
    readonly index: number,
  ) {}
}

export class LockContentBefore {
  static readonly type = '[OxelEngine] Lock Content before';

  constructor(readonly guid: string) {}
}

export class RollbackActivity {
  static readonly type = '[OxelEngine] Rollback Activity';

  constructor(readonly guid: string) {}
}

export class RestoreTaskOutputs {
  static readonly type = '[OxelEngine] Restore Task Outputs';

  /** @param patches each gives a process back what its last task has left */
  constructor(readonly patches: readonly InstancePatch[]) {}
}

export class ClearEngine {
  static readonly type = '[OxelEngine] Clear';
}
