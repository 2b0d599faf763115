import { inject, Injectable } from '@angular/core';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { DataService } from '../../../sync/data/data.service';

/** Synchronises with the server, while the workflow goes on. */
@Injectable({ providedIn: 'root' })
export class ForceSyncService extends ServiceTaskBase {
  private readonly dataService = inject(DataService);

  async run(guid: string): Promise<void> {
    void this.dataService.sync();
    this.finishTask(guid);
  }
}
