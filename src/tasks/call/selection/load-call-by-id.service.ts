import { inject, Injectable } from '@angular/core';
import { isSameDay } from 'date-fns';
import { isSetDate } from '../../../core/dates/date-tests';
import { SyncContext } from '../../../core/entities/sync-context';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { LoadingSpinnerService } from '../../../platform/dialogs/loading-spinner.service';
import { SetActive } from '../../../state/entities/entities.actions';
import { selectTaskOutputFor } from '../../../state/oxel/activity.selectors';
import { DataService } from '../../../sync/data/data.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';

const callNotFound = 'material_booking_failure_call_notfound';

/** Fetches the call that the task before has named, which may be none of the day's, and turns to it. */
@Injectable({ providedIn: 'root' })
export class LoadCallByIdService extends ServiceTaskBase {
  private readonly dataService = inject(DataService);
  private readonly entityData = inject(EntityDataService);
  private readonly spinner = inject(LoadingSpinnerService);
  private readonly alerts = inject(AlertService);

  async run(guid: string, parentGuid: string): Promise<void> {
    const id = Number(this.store.selectSnapshot(selectTaskOutputFor(parentGuid))?.['CallId']);
    const isLoaded = id ? await this.load(id) : false;
    const syncContext = this.isOnOwnTour(id) ? undefined : SyncContext.CustomerBase;
    if (isLoaded) this.store.dispatch(new SetActive('Task', id, parentGuid, syncContext));
    this.finishTask(guid, { Type: 'LoadCallByIdOutput', Success: isLoaded });
  }

  /**
   * What belongs to such a call, as its services and packages do, comes with the records of the day alone. Any other the
   * server would take away there, also one that is still here from the last time.
   */
  private isOnOwnTour(callNr: number): boolean {
    const call = this.entityData.getById('Task', callNr);
    // A carried call is on the tour of the one that carries it.
    const onTour = this.entityData.getById('Task', call?.CarrierTaskNr) ?? call;
    const { TourNr, TourEngineerNr, TourDate } = onTour ?? {};
    const isToday = isSetDate(TourDate) && isSameDay(TourDate, new Date());
    // On a free day the office makes the tour together with the call.
    const isNewTour = isToday && TourEngineerNr === this.entityData.getActive({}, 'Engineer')?.Nr;
    return isNewTour || this.entityData.getById('TourData', TourNr) !== null;
  }

  /**
   * Without its record nobody could work on the call: the technician learns why it isn't opened. What an urgent message opens
   * next would lie over that, and show another call.
   */
  private async load(id: number): Promise<boolean> {
    const isAnswered = await this.askFor(id);
    const isLoaded = isAnswered && this.entityData.getById('Task', id) !== null;
    if (!isLoaded) await this.alerts.answerTo(isAnswered ? callNotFound : 'global_connection_error');
    return isLoaded;
  }

  private async askFor(id: number): Promise<boolean> {
    const overlay = await this.spinner.showLoadingSpinner('load_call_by_id_spinner_message');
    try {
      return (await this.dataService.loadCallById(id))?.success === true;
    } finally {
      await overlay.dismiss();
    }
  }
}
