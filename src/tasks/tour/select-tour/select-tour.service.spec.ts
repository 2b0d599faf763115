import { selectActiveId } from '../../../state/entities/entities.selectors';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { SelectTourService } from './select-tour.service';

describe('SelectTourService', () => {
  const tour = { Nr: 7, Date: new Date(), EngineerNr: 1 };
  const activeIds = ({ engine }: TaskTrial) =>
    ['TourData', 'Engineer', 'Driver'].map((name) => engine.store.selectSnapshot(selectActiveId(name)));

  it('turns to the tour and its engineer', async () => {
    const trial = new TaskTrial().hold('TourData', tour).reach();
    await trial.run(SelectTourService);
    expect(activeIds(trial)).toEqual([7, 1, null]);
    expect(trial.output).toEqual({ TourData: tour });
  });

  it('lets a driver who is logged in take the tour over', async () => {
    const trial = new TaskTrial().hold('TourData', tour).hold('Module', { Nr: 1, Name: 'm_ploq' });
    trial.hold('Driver', { NR: 4, Id: 'S17' }, { NR: 5, Id: 'R17' }).reach();
    await trial.run(SelectTourService);
    expect(activeIds(trial)).toEqual([7, 1, 5]);
    expect(trial.record('TourData', 7)?.TourDriverCurrentNr).toBe(5);
    expect(trial.sent).toEqual([]);
  });

  it('goes on without a tour', async () => {
    const trial = new TaskTrial().reach();
    await trial.run(SelectTourService);
    expect([trial.output, trial.isFinished]).toEqual([{ TourData: null }, true]);
  });
});
