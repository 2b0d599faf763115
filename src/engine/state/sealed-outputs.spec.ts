import { RunningEngine } from '../running-engine.fixture';
import { processOf, workflowOf } from '../operators/workflow.fixture';
import { selectTaskOutputFor } from '../../state/oxel/activity.selectors';
import { SetProcessTitle } from '../../state/oxel/oxel-engine.actions';
import { selectCurrentProcessGuid, selectProcessTitle } from '../../state/oxel/oxel.selectors';
import { DatabaseService } from '../../storage/database.service';
import { TaskOutputsService } from './task-outputs.service';
import { TestBed } from '@angular/core/testing';

it('keeps a chosen customer and the title out of the readable state, and has them again after a restart', async () => {
  localStorage.clear();
  const rows = new Map<string, string>();
  const database = {
    provide: DatabaseService,
    useValue: {
      upsert: async (_table: string, [{ id, data }]: { id: string; data: string }[]) =>
        void rows.set(id, data),
      select: async () => [...rows.values()].map((row) => JSON.parse(row)),
    },
  };
  const start = async () => {
    const engine = new RunningEngine(database);
    await TestBed.inject(TaskOutputsService).restore();
    return engine;
  };
  const chosen = {
    Customer: { Nr: 3, Name: 'Hallenbad', LastVisit: new Date(0) },
    due: '2024-05-01T07:15:00+02:00',
  };

  const engine = await start();
  engine.run(workflowOf(processOf('Process_Day', { impl: 'root-process' }, 'Start > User_A > User_B > End')));
  engine.finish(chosen, 3);
  const guid = engine.store.selectSnapshot(selectCurrentProcessGuid());
  engine.store.dispatch(new SetProcessTitle(guid, 'Weber, Lindhofen'));
  await vi.waitFor(() => expect([...rows.values()].join()).toMatch(/Hallenbad.*Weber|Weber.*Hallenbad/));
  await vi.waitFor(() => expect(localStorage.getItem('oxel')).toContain('"activeId":3'));
  expect(localStorage.getItem('oxel')).not.toMatch(/Hallenbad|Weber/);

  const again = await start();
  expect(again.store.selectSnapshot(selectTaskOutputFor())).toEqual({ ...chosen, activeId: 3 });
  expect(again.store.selectSnapshot(selectProcessTitle)).toBe('Weber, Lindhofen');
});
