import { RunningEngine } from '../running-engine.fixture';
import { processOf, workflowOf } from '../operators/workflow.fixture';
import { selectLastTaskOutput } from '../../state/oxel/activity.selectors';
import { DatabaseService } from '../../storage/database.service';
import { TaskOutputsService } from './task-outputs.service';
import { TestBed } from '@angular/core/testing';

it('keeps a chosen customer out of the readable state, and has him again after a restart', async () => {
  localStorage.clear();
  const rows: string[] = [];
  const database = {
    provide: DatabaseService,
    useValue: {
      upsert: async (_table: string, [{ data }]: { data: string }[]) => void rows.splice(0, 1, data),
      select: async () => rows.map((row) => JSON.parse(row)),
    },
  };
  const start = async () => {
    const engine = new RunningEngine(database);
    await TestBed.inject(TaskOutputsService).restore();
    return engine;
  };
  const chosen = { Customer: { Nr: 3, Name: 'Hallenbad', LastVisit: new Date(0) } };

  const engine = await start();
  engine.run(workflowOf(processOf('Process_Day', { impl: 'root-process' }, 'Start > User_A > User_B > End')));
  engine.finish(chosen, 3);
  await vi.waitFor(() => expect(rows[0]).toContain('Hallenbad'));
  await vi.waitFor(() => expect(localStorage.getItem('oxel')).toContain('"activeId":3'));
  expect(localStorage.getItem('oxel')).not.toContain('Hallenbad');

  const again = await start();
  expect(again.store.selectSnapshot(selectLastTaskOutput)).toEqual({ ...chosen, activeId: 3 });
});
