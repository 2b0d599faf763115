import { inject, Injectable } from '@angular/core';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { LoadingSpinnerService } from '../../../platform/dialogs/loading-spinner.service';
import { selectTaskOutputFor } from '../../../state/oxel/overlay.selectors';
import { DataService } from '../../../sync/data/data.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';

/** Fetches the call that the task before has named, which may be none of the day's, and turns to it. */
@Injectable({ providedIn: 'root' })
export class LoadCallByIdService extends ServiceTaskBase {
  private readonly dataService = inject(DataService);
  private readonly entityData = inject(EntityDataService);
  private readonly spinner = inject(LoadingSpinnerService);

  async run(guid: string, parentGuid: string): Promise<void> {
    const id = Number(this.store.selectSnapshot(selectTaskOutputFor(parentGuid))?.['CallId']);
    const isLoaded = id ? await this.load(id) : false;
    if (isLoaded) this.entityData.setActiveId('Task', id);
    this.finishTask(guid, { Type: 'LoadCallByIdOutput', Success: isLoaded });
  }

  private async load(id: number): Promise<boolean> {
    const overlay = await this.spinner.showLoadingSpinner('load_call_by_id_spinner_message');
    try {
      return (await this.dataService.loadCallById(id))?.success === true;
    } finally {
      await overlay.dismiss();
    }
  }
}
