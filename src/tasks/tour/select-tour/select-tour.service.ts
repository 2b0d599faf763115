import { inject, Injectable } from '@angular/core';
import { isPast } from 'date-fns';
import { fromEvent, merge, type Subscription } from 'rxjs';
import type { Driver, TourData } from '../../../core/entities/entity-types';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { closeDialogsOf } from '../../../platform/overlays/close-dialogs-of';
import { AppSettingsService } from '../../../platform/settings/app-settings.service';
import { TimerService } from '../../../platform/timers/timer.service';
import { selectLastReport } from '../../../state/app/app.selectors';
import { betweenActions } from '../../../state/between-actions';
import { selectEntitySlice } from '../../../state/entities/entities.selectors';
import { FinishProcess } from '../../../state/oxel/oxel-engine.actions';
import { selectInstances, selectProcessChainOfDay } from '../../../state/oxel/oxel.selectors';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { ModulesHelperService } from '../../../sync/resource/modules-helper.service';
import { chooseTour, isLeftOver } from './choose-tour';
import { isUntouched } from './is-untouched';

/**
 * Chooses the tour that the technician works on, with its engineer and driver: where the workflow asks for it, and anew
 * when that tour is no longer today's and he has done nothing with it. In doubt he keeps it: a day left too early costs
 * hours, or what he has typed.
 */
@Injectable({ providedIn: 'root' })
export class SelectTourService extends ServiceTaskBase implements WorkCompanion {
  private readonly entityData = inject(EntityDataService);
  private readonly modules = inject(ModulesHelperService);
  private readonly appSettings = inject(AppSettingsService);
  private readonly timers = inject(TimerService);

  async run(guid: string, parentGuid: string): Promise<void> {
    const driver = this.findDriver();
    const tour = this.choose(driver);
    if (tour) this.activate(tour, driver, parentGuid);
    this.finishTask(guid, { TourData: tour });
  }

  init(): Subscription {
    return merge(
      this.store.select(selectProcessChainOfDay),
      this.store.select(selectEntitySlice('TourData')),
      this.timers.getMinutelyTimer(),
      // A phone that was asleep is late with its minutes.
      fromEvent(document, 'visibilitychange'),
    )
      .pipe(betweenActions())
      .subscribe(() => this.leaveUnusedDay());
  }

  /** The day begins anew, and with it the choice. */
  private leaveUnusedDay(): void {
    const chain = this.store.selectSnapshot(selectProcessChainOfDay);
    const tour = this.entityData.getChosen({ parentGuid: chain.at(-1)?.guid }, 'TourData');
    if (!tour || !isLeftOver(tour, this.entityData.getAllEntityItems('Task'), new Date())) return;
    const instances = this.store.selectSnapshot(selectInstances);
    if (!isUntouched(instances, chain, this.store.selectSnapshot(selectLastReport))) return;
    const next = this.choose(this.findDriver());
    // An earlier tour stays until there is another one. What was put off is not for today, even if nothing else is.
    if (next ? next.Nr === tour.Nr : isPast(tour.Date!)) return;
    const [{ guid }] = chain;
    closeDialogsOf(this.store, [guid]);
    this.store.dispatch(new FinishProcess(guid));
  }

  private choose(driver: Driver | null): TourData | null {
    return chooseTour(this.entityData.getAllEntityItems('TourData'), driver?.NR ?? 0, new Date());
  }

  private findDriver(): Driver | null {
    if (!this.modules.isUsingDriverEntity()) return null;
    const drivers = this.entityData.getAllEntityItems('Driver');
    return drivers.find(({ Id }) => Id === this.appSettings.activeResourceId) ?? null;
  }

  private activate(tour: TourData, driver: Driver | null, parentGuid: string): void {
    if (tour.EngineerNr) this.entityData.setActiveId('Engineer', tour.EngineerNr, parentGuid);
    this.entityData.setActiveId('TourData', tour.Nr, parentGuid);
    if (!driver) return;
    this.entityData.setActiveId('Driver', driver.NR, parentGuid);
    // The server learns of the driver by the reports that follow.
    this.entityData.update('TourData', tour.Nr, { TourDriverCurrentNr: driver.NR });
  }
}
