import { inject, Injectable } from '@angular/core';
import { Action, type NgxsOnInit, State, StateContext, Store } from '@ngxs/store';
import type { Observable } from 'rxjs';
import { SetActive } from '../../state/entities/entities.actions';
import { findFlowElement, findRootElementHolding } from '../../state/oxel/definitions/find-definition';
import { findActivity, findParentInstance, type InstancePatch } from '../../state/oxel/instances';
import { oxelEngineDefaults, OxelEngineStateModel, OxelStateToken } from '../../state/oxel/oxel-engine-state';
import * as engine from '../../state/oxel/oxel-engine.actions';
import { selectTopProcessGuid } from '../../state/oxel/oxel.selectors';
import { DataService } from '../../sync/data/data.service';
import { cancelProcessOperator } from '../operators/leaving/cancel-process';
import { forgetEarlierRuns } from '../operators/leaving/forget-earlier-runs';
import { rollbackActivityOperator } from '../operators/leaving/rollback-activity';
import { setCallProcessReadOnlyOperator } from '../operators/leaving/set-call-process-read-only';
import { chooseRecordOperator } from '../operators/records/chosen-records';
import { renumberRecordOperator } from '../operators/records/renumber-record';
import { runEngine } from '../operators/run-engine';
import { patchInstances } from '../operators/run/change-instances';
import { type EngineRun, type EngineStep, andThen } from '../operators/run/engine-run';
import { EngineWorldService } from './engine-world.service';
import { StateStorage } from './state-storage';

type Context = StateContext<OxelEngineStateModel>;

/** The workflow and everything that runs in it. An action either succeeds as a whole or changes nothing. */
@State<OxelEngineStateModel>({ name: OxelStateToken, defaults: oxelEngineDefaults })
@Injectable()
export class OxelEngineState implements NgxsOnInit {
  private readonly store = inject(Store);
  private readonly world = inject(EngineWorldService);
  private readonly dataService = inject(DataService);
  private readonly stateStorage = inject(StateStorage);

  /** Runs once the state kept on the device is back in the store. */
  ngxsOnInit(context: Context): void {
    const { registeredEntities } = context.getState();
    if (registeredEntities.length) void this.dataService.registerEntities(registeredEntities);
    void this.dataService.reportAppStart();
    if (this.store.selectSnapshot(selectTopProcessGuid)) this.world.setupRootProcess();
  }

  @Action(engine.UpdateDefinitions)
  updateDefinitions(context: Context, action: engine.UpdateDefinitions): Observable<void> | undefined {
    const { defs, processNo, processVersion } = action;
    context.patchState({
      definitions: { rootElements: defs.rootElements },
      workflow: { No: processNo, Version: processVersion },
    });
    const entities = defs.requiredEntities ? Object.keys(defs.requiredEntities) : defs.entities;
    return Array.isArray(entities) ? context.dispatch(new engine.RegisterEntities(entities)) : undefined;
  }

  @Action(engine.UpdateFlowElementDefinitions)
  updateFlowElement(context: Context, action: engine.UpdateFlowElementDefinitions): void {
    const { flowElementId, flowElementDefinition } = action;
    const { rootElements } = context.getState().definitions;
    const root = findRootElementHolding(rootElements, flowElementId);
    const element = findFlowElement(root, flowElementId);
    if (!root || !element) return;
    const flowElements = { ...root.flowElements, [flowElementId]: { ...element, ...flowElementDefinition } };
    context.patchState({
      definitions: { rootElements: { ...rootElements, [root.id]: { ...root, flowElements } } },
    });
  }

  @Action(engine.RegisterEntities)
  updateRegisteredEntities(context: Context, { entities }: engine.RegisterEntities): void {
    if (entities.length) context.patchState({ registeredEntities: [...entities] });
  }

  @Action(engine.StartRootProcess)
  startRootProcess(context: Context): void {
    this.take(context, { do: 'start root process' });
  }

  @Action(engine.StartProcess)
  startProcess(context: Context, { ctx }: engine.StartProcess): void {
    this.take(context, { do: 'start process', ctx });
  }

  @Action(engine.ContinueProcess)
  continueProcess(context: Context, { ctx }: engine.ContinueProcess): void {
    this.take(context, { do: 'continue process', ctx });
  }

  @Action(engine.FinishActivity)
  finishActivity(context: Context, { guid, output, activeId }: engine.FinishActivity): void {
    this.run(context, (run) =>
      andThen(forgetEarlierRuns(run), { do: 'finish activity', guid, output, activeId }),
    );
  }

  @Action(engine.FinishProcess)
  finishProcess(context: Context, { guid, deleteInstance }: engine.FinishProcess): void {
    this.take(context, { do: 'finish process', guid, deleteInstance });
  }

  @Action(engine.SetCallProcessItemReadOnly)
  setCallProcessReadOnly(context: Context, { readOnlyMap }: engine.SetCallProcessItemReadOnly): void {
    this.run(context, (run) => setCallProcessReadOnlyOperator(run, readOnlyMap));
  }

  /** Kept at once: the tables know the record by its new number in a moment. */
  @Action(engine.RenumberRecord)
  renumberRecord(context: Context, record: engine.RenumberRecord): void {
    this.run(context, (run) => renumberRecordOperator(run, record));
    queueMicrotask(() => this.stateStorage.write());
  }

  @Action(engine.CancelProcess)
  cancelProcess(context: Context): void {
    this.run(context, cancelProcessOperator);
  }

  @Action(engine.RollbackActivity)
  rollbackActivity(context: Context, { guid }: engine.RollbackActivity): void {
    this.run(context, (run) => rollbackActivityOperator(run, guid));
  }

  @Action(engine.SetProcessTitle)
  setProcessTitle(context: Context, { guid, title }: engine.SetProcessTitle): void {
    this.patch(context, { guid, title });
  }

  @Action(engine.SetCurrentActivityIndex)
  setCurrentActivityIndex(context: Context, { guid, index }: engine.SetCurrentActivityIndex): void {
    this.patch(context, { guid, currentIndex: index });
  }

  @Action(engine.LockContentBefore)
  lockContentBefore(context: Context, { guid }: engine.LockContentBefore): void {
    const { instances } = context.getState();
    const process = findParentInstance(instances, findActivity(instances, guid));
    if (process) this.patch(context, { guid: process.guid, lockBefore: guid });
  }

  @Action(engine.RestoreTaskOutputs)
  restoreTaskOutputs(context: Context, { patches }: engine.RestoreTaskOutputs): void {
    this.run(context, (run) => patchInstances(run, ...patches));
  }

  /** An absence runs whatever he works on, and is chosen for no step. */
  @Action(SetActive)
  chooseRecord(context: Context, { entityName, id, processGuid, syncContext }: SetActive): void {
    if (entityName === 'Interruption') return;
    const record = { entityName, entityId: id, ...(syncContext && { syncContext }) };
    this.run(context, (run) => chooseRecordOperator(run, record, processGuid));
  }

  @Action(engine.ClearEngine)
  clear(context: Context): void {
    context.setState(oxelEngineDefaults);
  }

  private patch(context: Context, patch: InstancePatch): void {
    this.run(context, (run) => patchInstances(run, patch));
  }

  private take(context: Context, step: EngineStep): void {
    this.run(context, (run) => andThen(run, step));
  }

  private run(context: Context, begin: (run: EngineRun) => EngineRun): void {
    context.setState(runEngine(context.getState(), this.world, begin));
  }
}
