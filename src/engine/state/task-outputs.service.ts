import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { distinctUntilChanged, map } from 'rxjs';
import { oneAfterAnother } from '../../core/utility/functions/one-after-another';
import { parseJsonWithDates } from '../../core/utility/records/json';
import { RestoreTaskOutputs } from '../../state/oxel/oxel-engine.actions';
import { selectInstances } from '../../state/oxel/oxel.selectors';
import { EncryptedSettings } from '../../storage/encrypted-settings';
import { FileLogService } from '../../storage/log/file-log.service';
import { restoringPatches, sealedOutputs, type TaskOutputs } from './sealed-outputs';

const settingName = 'taskOutputs';

/** Keeps in the encrypted database what the steps of the workflow leave to each other. */
@Injectable({ providedIn: 'root' })
export class TaskOutputsService {
  private readonly store = inject(Store);
  private readonly settings = inject(EncryptedSettings);
  private readonly logFile = inject(FileLogService);
  private readonly inTurn = oneAfterAnother();
  private latest: TaskOutputs = {};

  /** To be awaited before the first screen and the first operation ask. */
  async restore(): Promise<void> {
    try {
      const text = await this.settings.read<string>(settingName);
      const kept = parseJsonWithDates(text ?? null) as TaskOutputs | null;
      const patches = restoringPatches(kept ?? {}, this.store.selectSnapshot(selectInstances));
      if (patches.length) this.store.dispatch(new RestoreTaskOutputs(patches));
    } finally {
      this.follow();
    }
  }

  private follow(): void {
    this.store
      .select(selectInstances)
      .pipe(map(sealedOutputs), distinctUntilChanged(holdTheSame))
      .subscribe((outputs) => void this.keep(outputs));
  }

  private async keep(outputs: TaskOutputs): Promise<void> {
    this.latest = outputs;
    try {
      await this.inTurn(async () => {
        // A newer state is on its way already.
        if (outputs === this.latest) await this.settings.keep(settingName, JSON.stringify(outputs));
      });
    } catch (error) {
      this.logFile.writeLogError(error, 'what the last step left is not stored');
    }
  }
}

function holdTheSame(a: TaskOutputs, b: TaskOutputs): boolean {
  const guids = Object.keys(a);
  return guids.length === Object.keys(b).length && guids.every((guid) => a[guid] === b[guid]);
}
