import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';
import type { SyncContext } from '../../core/entities/sync-context';
import { collectConditionIdentifiers } from '../../expressions/conditions/collect-condition-identifiers';
import { evaluateCondition } from '../../expressions/conditions/evaluate-condition';
import { findCurrentActivity, findCurrentProcess } from '../../state/oxel/current-process';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import { type ActivityInstance, type ProcessInstance, processesIn } from '../../state/oxel/instances';
import { oxelEngineDefaults, type OxelEngineStateModel } from '../../state/oxel/oxel-engine-state';
import type { ContinueProcessContext, StartProcessContext } from '../../state/oxel/oxel-engine.actions';
import type { TaskOutput } from '../../state/oxel/task-output';
import { nearestRecord, workLevels } from '../../state/oxel/work-levels';
import { parseEngineState } from '../state/parse-engine-state';
import { cancelProcessOperator } from './leaving/cancel-process';
import { forgetEarlierRuns } from './leaving/forget-earlier-runs';
import { rollbackActivityOperator } from './leaving/rollback-activity';
import { setCallProcessReadOnlyOperator } from './leaving/set-call-process-read-only';
import { chooseRecordOperator } from './records/chosen-records';
import { runEngine } from './run-engine';
import { type EngineRun, type EngineStep, andThen } from './run/engine-run';
import type { EngineWorld } from './run/engine-world';

/** Works through a workflow as a technician does, on the engine's state alone. */
export class Technician {
  state: OxelEngineStateModel;
  readonly records: Record<string, Record<string, EntityRecord>> = {};

  constructor(rootElements: RootElements) {
    this.state = { ...oxelEngineDefaults, definitions: { rootElements } };
  }

  startDay(): this {
    return this.take({ do: 'start root process' });
  }

  start(ctx: StartProcessContext): this {
    return this.take({ do: 'start process', ctx });
  }

  continue(ctx: ContinueProcessContext): this {
    return this.take({ do: 'continue process', ctx });
  }

  /** Finishes the current step. */
  finish(output?: TaskOutput, activeId?: EntityId): this {
    const guid = this.activity?.guid ?? '';
    return this.run((run) =>
      andThen(forgetEarlierRuns(run), { do: 'finish activity', guid, output, activeId }),
    );
  }

  /** Chooses a call in the list. */
  choose(task: EntityId, readonly = false): this {
    return this.turnTo('Task', task).finish({ Type: 'CallListOutput', readonly }, task);
  }

  turnTo(entityName: string, entityId: EntityId, syncContext?: SyncContext): this {
    return this.run((run) => chooseRecordOperator(run, { entityName, entityId, syncContext }));
  }

  /** The call that a step here means. */
  get call(): EntityId | null | undefined {
    const { instances, definitions } = this.state;
    return nearestRecord('Task', workLevels(instances, definitions.rootElements, this.process?.guid ?? ''));
  }

  finishProcess(guid: string, deleteInstance = false): this {
    return this.take({ do: 'finish process', guid, deleteInstance });
  }

  cancel(): this {
    return this.run(cancelProcessOperator);
  }

  rollBack(): this {
    return this.run((run) => rollbackActivityOperator(run, this.activity?.guid ?? ''));
  }

  /** By the numbers of the calls. */
  setReadOnly(isReadOnly: Record<string, boolean>): this {
    const processes = processesIn(this.state.instances);
    const readOnlyMap = processes
      .filter(({ impl, entityId }) => impl === 'call-process' && String(entityId) in isReadOnly)
      .map(({ guid, entityId }) => [guid, isReadOnly[String(entityId)]]);
    return this.run((run) => setCallProcessReadOnlyOperator(run, Object.fromEntries(readOnlyMap)));
  }

  /** Closes the application and opens it again: all that is left is what storage holds. */
  restart(): this {
    this.state = parseEngineState(JSON.stringify(this.state)) as OxelEngineStateModel;
    return this;
  }

  get process(): ProcessInstance | null {
    return findCurrentProcess(this.state);
  }

  get activity(): ActivityInstance | null {
    return findCurrentActivity(this.state.instances, this.process);
  }

  /** The element at which the technician stands. */
  get at(): string | undefined {
    return this.activity?.id;
  }

  processes(id: string): ProcessInstance[] {
    return processesIn(this.state.instances).filter((process) => process.id === id);
  }

  take(step: EngineStep): this {
    return this.run((run) => andThen(run, step));
  }

  private run(begin: (run: EngineRun) => EngineRun): this {
    this.state = runEngine(this.state, this.world, begin);
    return this;
  }

  private readonly world: EngineWorld = {
    getRecord: (entityName, id) => this.records[entityName]?.[id],
    getActiveResourceNr: () => 1,
    getRecordAt: (levels, entityName) => {
      const id = nearestRecord(entityName, levels);
      return id == null ? null : this.records[entityName]?.[id];
    },
    getEntitiesByContext: (_, entityName) => Object.values(this.records[entityName] ?? {}),
    isConditionTrue: (condition, readValue) => {
      const identifiers = new Map<string, unknown>();
      const quantifierSets = new Map<string, unknown>();
      collectConditionIdentifiers(condition, readValue, identifiers, quantifierSets);
      return evaluateCondition(condition, { identifiers, quantifierSets });
    },
    whyEmpty: () => undefined,
    tellMistake: () => undefined,
    renderText: (text) => String(text),
    isToBeSettled: () => false,
  };
}
