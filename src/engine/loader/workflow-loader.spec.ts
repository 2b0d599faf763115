import { TestBed } from '@angular/core/testing';
import { base64EncodeUtf8 } from '../../core/utility/files/base64';
import { SetActiveResource } from '../../state/app/app.actions';
import { selectApp } from '../../state/app/app.selectors';
import { CreateOrReplace } from '../../state/entities/entities.actions';
import { oxelEngineDefaults } from '../../state/oxel/oxel-engine-state';
import { selectOxelState } from '../../state/oxel/oxel.selectors';
import { DatabaseService } from '../../storage/database.service';
import { WorkflowLoadResult } from '../../sync/authentication/workflow-loading';
import { DataService } from '../../sync/data/data.service';
import { RequestService } from '../../sync/queue/request.service';
import { processOf, workflowOf } from '../operators/workflow.fixture';
import { RunningEngine } from '../running-engine.fixture';
import { ExternalAuthorizations } from '../service-tasks/external-authorizations';
import { WorkflowLoader } from './workflow-loader';

const rootElements = workflowOf(
  processOf('Process_Day', { impl: 'root-process', name: 'Übersicht' }, 'Start > User_A > End'),
);
const endless = workflowOf(processOf('Process_Day', { impl: 'root-process' }, 'Start > Gate > End'));

const textOf = (document: unknown) => base64EncodeUtf8(JSON.stringify(document));
const answerOf = (Process: string, ProcessNo = 0, ProcessVersion = 3) => ({
  ProcessNo,
  ProcessVersion,
  Process,
});

describe('WorkflowLoader', () => {
  let engine: RunningEngine;
  const registerEntities = vi.fn();
  const executeRequest = vi.fn();
  const upsert = vi.fn();

  beforeEach(() => {
    localStorage.clear();
    registerEntities.mockReset().mockResolvedValue({ success: true });
    upsert.mockReset();
    engine = new RunningEngine(
      { provide: DataService, useValue: { registerEntities, reportAppStart: vi.fn() } },
      { provide: RequestService, useValue: { executeRequest } },
      { provide: DatabaseService, useValue: { upsert } },
    );
  });

  function load(response: object | undefined, success = true): Promise<WorkflowLoadResult> {
    executeRequest.mockResolvedValue({ meta: { success }, response });
    return TestBed.inject(WorkflowLoader).load('R17');
  }

  const state = () => engine.store.selectSnapshot(selectOxelState);

  it.each([
    ['the types that the document requires', { requiredEntities: { Task: {}, Customer: {} } }],
    ['those of an older document', { entities: ['Task', 'Customer'] }],
  ])('starts the workflow with the records of %s', async (_, document) => {
    const result = await load(answerOf(textOf({ rootElements, ...document })));
    expect(result).toBe(WorkflowLoadResult.WorkflowLoaded);
    expect(executeRequest.mock.lastCall![0]).toMatchObject({
      UserId: 'R17',
      ProcessNo: 0,
      ProcessVersion: 0,
    });
    expect(registerEntities).toHaveBeenCalledWith(['Task', 'Customer']);
    expect(state().workflow).toEqual({ No: 0, Version: 3 });
    expect(engine.at).toBe('User_A');
  });

  it('knows the technician by the name that the server writes, whatever letters were typed', async () => {
    const engineers = [
      { Nr: 4, Id: 'R1' },
      { Nr: 5, Id: 'R17' },
    ];
    registerEntities.mockImplementation(async () => {
      engine.store.dispatch(new CreateOrReplace('Engineer', engineers));
      return { success: true };
    });
    engine.store.dispatch(new SetActiveResource('r17'));
    await load(answerOf(textOf({ rootElements })));
    expect(engine.store.selectSnapshot(selectApp.activeResource)).toBe('R17');
    expect(Object.values(state().instances)).toContainEqual(
      expect.objectContaining({ id: 'Process_Day', entityId: 5 }),
    );
  });

  it('keeps credentials for other systems out of the stores', async () => {
    const day = rootElements['Process_Day'];
    const configs = { URL: 'https://erp.example', Authorization: 'Basic c2VjcmV0' };
    const flowElements = { ...day.flowElements, Call_Erp: { id: 'Call_Erp', configs } };
    await load(answerOf(textOf({ rootElements: { Process_Day: { ...day, flowElements } } })));
    const kept = state().definitions.rootElements['Process_Day'].flowElements?.['Call_Erp'];
    expect(kept?.configs).toEqual({ URL: 'https://erp.example' });
    const [table, [row]] = upsert.mock.lastCall!;
    expect([table, JSON.parse(row.data), row.mayLieOpen]).toEqual([
      'settings',
      { externalAuthorizations: { Call_Erp: 'Basic c2VjcmV0' } },
      false,
    ]);
    // Also where such a row is not stored.
    expect(await TestBed.inject(ExternalAuthorizations).find('Call_Erp')).toBe('Basic c2VjcmV0');
  });

  it('reads a document that is not written in UTF-8', async () => {
    const latin1 = btoa(JSON.stringify({ rootElements }));
    expect(await load(answerOf(latin1))).toBe(WorkflowLoadResult.WorkflowLoaded);
    expect(state().definitions.rootElements['Process_Day'].name).toBe('Übersicht');
  });

  it.each([
    ['no answer', undefined, false, WorkflowLoadResult.NoResponse],
    ['an empty answer', undefined, true, WorkflowLoadResult.NoResponse],
    ['no workflow', answerOf('', 0, 0), true, WorkflowLoadResult.NoWorkflow],
    ['no text', answerOf(''), true, WorkflowLoadResult.ParsingError],
    ['no JSON', answerOf(btoa('hello')), true, WorkflowLoadResult.ParsingError],
    ['no processes', answerOf(textOf([1, 2])), true, WorkflowLoadResult.ParsingError],
  ])('leaves the engine alone for %s', async (_, response, success, expected) => {
    const before = state();
    expect(await load(response, success)).toBe(expected);
    expect(state()).toBe(before);
  });

  it.each([
    ['its first records do not come', () => registerEntities.mockResolvedValue(null)],
    ['the database fails', () => registerEntities.mockRejectedValue(new Error('full'))],
    ['its credentials cannot be kept', () => upsert.mockRejectedValue(new Error('full'))],
  ])('clears the engine when %s', async (_, fail) => {
    fail();
    expect(await load(answerOf(textOf({ rootElements })))).toBe(WorkflowLoadResult.InitialDataTimeout);
    expect(state()).toEqual(oxelEngineDefaults);
  });

  it.each([
    ['cannot start', endless],
    ['has a gap', { Process_Day: null }],
  ])('counts a workflow that %s as erroneous', async (_, elements) => {
    expect(await load(answerOf(textOf({ rootElements: elements })))).toBe(WorkflowLoadResult.ParsingError);
    expect(state()).toEqual(oxelEngineDefaults);
    expect(engine.log).toHaveLength(1);
  });
});
