import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { catchError, defer, EMPTY, map, mergeMap, type Observable } from 'rxjs';
import { activeWhile } from '../../core/utility/functions/streams';
import { isPlainObject } from '../../core/utility/values/type-tests';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import type { FlowElement } from '../../state/oxel/definitions/workflow-definitions';
import { selectOxelState } from '../../state/oxel/oxel.selectors';
import type { TaskOutput } from '../../state/oxel/task-output';
import { FileLogService } from '../../storage/log/file-log.service';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { Brake } from '../brake';
import { getEventDefinitionType } from '../definitions/events';
import { shortestDay } from '../operators/leaving/finish-process';
import { EventSourceService } from './event-source.service';
import { findWaitingEvents, type WaitingEvent } from './waiting-events';
import { whileListed } from './while-listed';

interface Firing {
  readonly key: string;
  readonly message: TaskOutput | null;
}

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
        whileListed((event) => this.listenTo(event)),
        mergeMap((firing) =>
          this.brake
            .count()
            .turn()
            .pipe(map(() => firing)),
        ),
        activeWhile(this.loginSubject),
      )
      .subscribe((firing) => this.fire(firing));
  }

  private listenTo({ key, element, context }: WaitingEvent): Observable<Firing> {
    return defer(() => this.sources.getEventStreamForDefinition(element, context)).pipe(
      map((value) => ({ key, message: isPlainObject(value) ? value : null })),
      catchError((error) => {
        this.logFile.writeLogError(error, `the event ${element.id} of the workflow never fires`);
        return EMPTY;
      }),
    );
  }

  /**
   * Of events that happen in the same moment, the first may have ended the waiting for the others. One behind which no
   * way is open comes again a little later: the server may have sent by then what opens one. A condition may no longer
   * hold.
   */
  private fire(firing: Firing): void {
    const { key, message } = firing;
    const state = this.store.selectSnapshot(selectOxelState);
    const event = findWaitingEvents(state).find((waiting) => waiting.key === key);
    if (!event || !this.loginSubject.value) return;
    this.store.dispatch(event.toAction(message)).subscribe({
      error: () => {
        if (!isCondition(event.element)) setTimeout(() => this.fire(firing), shortestDay);
      },
    });
  }
}

function isCondition(element: FlowElement): boolean {
  return (
    !!element.conditionExpression || getEventDefinitionType(element) === BpmnElementType.ConditionalEvent
  );
}
