import { inject, Injectable } from '@angular/core';
import { EMPTY, type Observable } from 'rxjs';
import { addDuration } from '../../core/dates/add-duration';
import { InterpolationService } from '../../expressions/services/interpolation.service';
import type { EventDefinition } from '../../state/oxel/definitions/workflow-definitions';
import { FileLogService } from '../../storage/log/file-log.service';
import type { EventContext } from './event-context';
import { waitUntil } from './wait-until';

/** Fires a duration after the step or process began, at once when that time is over already. */
@Injectable({ providedIn: 'root' })
export class TimerEventService {
  private readonly interpolation = inject(InterpolationService);
  private readonly logFile = inject(FileLogService);

  createEventStream(
    { timeDuration }: EventDefinition,
    { processGuid, startTimestamp, hasFired }: EventContext,
  ): Observable<void> {
    const context = { parentGuid: processGuid };
    const duration = this.interpolation.getTextForData(timeDuration?.body, context);
    const dueTime = startTimestamp && addDuration(startTimestamp, duration);
    if (dueTime && hasFired && dueTime <= startTimestamp) return EMPTY;
    if (dueTime) return waitUntil(dueTime);
    this.logFile.writeLogMessage(`a timer of the workflow never fires, "${duration}" is no duration`);
    return EMPTY;
  }
}
