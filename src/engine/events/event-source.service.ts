import { inject, Injectable } from '@angular/core';
import { EMPTY, type Observable } from 'rxjs';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import type { FlowElement } from '../../state/oxel/definitions/workflow-definitions';
import { getEventDefinition } from '../definitions/events';
import { ConditionalEventService } from './conditional-event.service';
import type { EventContext } from './event-context';
import { MessageEventService } from './message-event.service';
import { TimerEventService } from './timer-event.service';

/** Finds what makes an element of the workflow fire. */
@Injectable({ providedIn: 'root' })
export class EventSourceService {
  private readonly timers = inject(TimerEventService);
  private readonly conditions = inject(ConditionalEventService);
  private readonly messages = inject(MessageEventService);

  /**
   * Emits when the event happens, and false when that is over. Signals and cancellations come from inside the engine and
   * never do.
   */
  getEventStreamForDefinition(element: FlowElement, context: EventContext): Observable<unknown> {
    if (element.$type === BpmnElementType.BoundaryEvent && element.conditionExpression) {
      return this.conditions.createEventStream(element.conditionExpression, context);
    }
    const definition = getEventDefinition(element);
    switch (definition?.$type) {
      case BpmnElementType.MessageEvent:
        return this.messages.createEventStream(element.id);
      case BpmnElementType.ConditionalEvent:
        return this.conditions.createEventStream(definition.condition, context);
      case BpmnElementType.TimerEvent:
        return this.timers.createEventStream(definition, context);
      default:
        return EMPTY;
    }
  }
}
