import { inject, Injectable } from '@angular/core';
import { midnightOfOffice } from '../../core/dates/office-days';
import { SyncContext } from '../../core/entities/sync-context';
import { DatabaseService } from '../../storage/database.service';
import { FileLogService } from '../../storage/log/file-log.service';

/** For messages that name a day: by the midnight of a phone further east, the office would take it for the day before. */
@Injectable({ providedIn: 'root' })
export class OfficeMidnightService {
  private readonly database = inject(DatabaseService);
  private readonly logFile = inject(FileLogService);

  /** When the day begins at the office. Its tours tell, as they came: in the entity store they have the days of this place. */
  async of(day: Date): Promise<Date> {
    return midnightOfOffice(day, await this.getDatesOfTours());
  }

  private async getDatesOfTours(): Promise<readonly unknown[]> {
    try {
      const tours = await this.database.select('TourData', SyncContext.Default);
      return tours.map((tour) => tour['Date']);
    } catch (error) {
      this.logFile.writeLogError(error, 'the office’s midnight');
      return [];
    }
  }
}
