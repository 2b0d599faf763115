import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { catchError, defer, EMPTY, map, type Observable, switchMap } from 'rxjs';
import { activeWhile } from '../../core/utility/functions/streams';
import { isPlainObject } from '../../core/utility/values/type-tests';
import { selectOxelState } from '../../state/oxel/oxel.selectors';
import { FileLogService } from '../../storage/log/file-log.service';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { Brake } from '../brake';
import { leadOn } from '../lead-on';
import { EventSourceService } from './event-source.service';
import { findWaitingEvents, type WaitingEvent } from './waiting-events';
import { whileListed } from './while-listed';

/** More than happen in a row in any sound workflow. */
const mostEvents = 50;

/** Listens for the events that the workflow waits for, and leads it on when one of them happens. */
@Injectable({ providedIn: 'root' })
export class BpmnEventStreamInitializer {
  private readonly store = inject(Store);
  private readonly sources = inject(EventSourceService);
  private readonly loginSubject = inject(LoginSubject);
  private readonly logFile = inject(FileLogService);

  private readonly brake = new Brake(mostEvents);

  /** A logout forgets all events; the next login begins anew with those that count then. */
  init(): void {
    this.store
      .select(selectOxelState)
      .pipe(
        map(findWaitingEvents),
        whileListed((event) => this.follow(event)),
        activeWhile(this.loginSubject),
      )
      .subscribe();
  }

  /** Of events that happen in the same moment, the first may end the waiting for the others. */
  private follow({ element, context, toAction }: WaitingEvent): Observable<unknown> {
    return defer(() => this.sources.getEventStreamForDefinition(element, context)).pipe(
      catchError((error) => {
        this.logFile.writeLogError(error, `the event ${element.id} of the workflow never fires`);
        return EMPTY;
      }),
      switchMap((value) => {
        if (value === false) return EMPTY;
        const action = toAction(isPlainObject(value) ? value : null);
        return this.brake
          .count()
          .turn()
          .pipe(switchMap(() => leadOn(this.store, action)));
      }),
    );
  }
}
