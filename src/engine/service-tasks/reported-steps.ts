import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { SyncContext } from '../../core/entities/sync-context';
import { selectOxelState } from '../../state/oxel/oxel.selectors';
import { DatabaseService } from '../../storage/database.service';
import { FileLogService } from '../../storage/log/file-log.service';
import { RequestQueue } from '../../sync/queue/request-queue';
import { StateStorage } from '../state/state-storage';
import { progressOf, type StepProgress, type StepRun } from './step-run';

const table = 'reportedSteps';

/**
 * Lets a step report once. Its reports and the state of the engine are stored at different moments: an application that
 * ends in between finds the step unfinished at its next start, and would report it again, as of then.
 */
@Injectable({ providedIn: 'root' })
export class ReportedSteps {
  private readonly store = inject(Store);
  private readonly database = inject(DatabaseService);
  private readonly requestQueue = inject(RequestQueue);
  private readonly stateStorage = inject(StateStorage);
  private readonly logFile = inject(FileLogService);

  /** Those of the last run of the application. What it had stored as done is forgotten. */
  async load(): Promise<readonly StepRun[]> {
    try {
      const rows = await this.database.select<{ guid: string; startTimestamp: string }>(
        table,
        SyncContext.Default,
      );
      const steps = rows.map((row) => ({ ...row, startTimestamp: new Date(row.startTimestamp) }));
      const over = steps.filter((step) => this.progressOf(step) === 'over').map(({ guid }) => guid);
      if (over.length) await this.database.removeItems(table, over, SyncContext.Default);
      return steps;
    } catch (error) {
      this.logFile.writeLogError(error, 'reading which steps have reported failed');
      return [];
    }
  }

  /**
   * Done when everything that `report` hands over is on the device, together with the note that the step has reported:
   * so `report` awaits nothing before. It gives nothing when there is nothing to tell. False for a step that was left
   * meanwhile, as it may be while the technician is asked something: then nothing is reported.
   */
  async report(step: StepRun, report: () => unknown): Promise<boolean> {
    // Until then requests are stored later than the records that they tell of.
    await this.requestQueue.ready;
    if (this.progressOf(step) !== 'under way') return false;
    // Or the device might know of the report and not of the tap that led to it.
    this.stateStorage.write();
    const reported = report();
    if (reported) await Promise.all([reported, this.note(step)]);
    return true;
  }

  progressOf(step: StepRun): StepProgress {
    return progressOf(this.store.selectSnapshot(selectOxelState), step);
  }

  private async note({ guid, startTimestamp }: StepRun): Promise<void> {
    const row = { id: guid, data: JSON.stringify({ guid, startTimestamp }) };
    await this.database.upsertMany([{ entityName: table, updated: [row] }], SyncContext.Default);
  }
}
