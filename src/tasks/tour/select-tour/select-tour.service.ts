import { inject, Injectable } from '@angular/core';
import type { Driver, TourData } from '../../../core/entities/entity-types';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { AppSettingsService } from '../../../platform/settings/app-settings.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { ModulesHelperService } from '../../../sync/resource/modules-helper.service';
import { chooseTour } from './choose-tour';

/** Chooses the tour that the technician works on, with its engineer and driver. */
@Injectable({ providedIn: 'root' })
export class SelectTourService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly modules = inject(ModulesHelperService);
  private readonly appSettings = inject(AppSettingsService);

  async run(guid: string): Promise<void> {
    const driver = this.findDriver();
    const tours = this.entityData.getAllEntityItems('TourData');
    const tour = chooseTour(tours, driver?.NR ?? 0, new Date());
    if (tour) this.activate(tour, driver);
    this.finishTask(guid, { TourData: tour });
  }

  private findDriver(): Driver | null {
    if (!this.modules.isUsingDriverEntity()) return null;
    const drivers = this.entityData.getAllEntityItems('Driver');
    return drivers.find(({ Id }) => Id === this.appSettings.activeResourceId) ?? null;
  }

  private activate(tour: TourData, driver: Driver | null): void {
    this.entityData.setActiveId('TourData', tour.Nr);
    this.entityData.setActiveId('Engineer', tour.EngineerNr ?? null);
    if (!driver) return;
    this.entityData.setActiveId('Driver', driver.NR);
    // The server learns of the driver by the reports that follow.
    this.entityData.update('TourData', tour.Nr, { TourDriverCurrentNr: driver.NR });
  }
}
