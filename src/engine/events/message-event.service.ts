import { inject, Injectable } from '@angular/core';
import { createSelector, Store } from '@ngxs/store';
import { concatMap, filter, ignoreElements, map, merge, type Observable, take, tap } from 'rxjs';
import { betweenActions } from '../../state/between-actions';
import { selectOxelState } from '../../state/oxel/oxel.selectors';
import { PushNotificationService } from '../push/push-notification.service';
import { WaitingMessages } from '../push/waiting-messages';
import type { PushMessage } from '../../platform/plugins/push-notification/push-notification.plugin';

/** Empty while a process that a message started runs beside the day. */
const selectDelayPush = createSelector([selectOxelState], ({ currentOverlayProcess, currentProcess }) =>
  currentOverlayProcess ? '' : currentProcess,
);

/** Fires on every push message, whatever it says. */
@Injectable({ providedIn: 'root' })
export class MessageEventService {
  private readonly store = inject(Store);
  private readonly pushNotifications = inject(PushNotificationService);
  private readonly waitingMessages = inject(WaitingMessages);

  /** The elements for which each message has come. */
  private readonly known = new WeakMap<PushMessage, Set<string>>();

  /**
   * The latest message counts for events that come later too, but only once for each element: a workflow that leads
   * back to the element would run in a circle.
   */
  createEventStream(elementId: string): Observable<PushMessage> {
    const arriving = this.pushNotifications.getPushStream().pipe(
      filter((message) => !this.known.get(message)?.has(elementId)),
      tap((message) => {
        this.known.set(message, new Set(this.known.get(message)).add(elementId));
        this.waitingMessages.add(elementId, message);
      }),
      ignoreElements(),
    );
    return merge(this.waitingMessages.getStreamFor(elementId), arriving).pipe(
      concatMap((message) => this.holdBack(message)),
      tap((message) => this.waitingMessages.remove(elementId, message)),
    );
  }

  /** The process that a message belongs to now; nothing while messages are held back. */
  delayPush(): Observable<string | undefined> {
    return this.store.select(selectDelayPush);
  }

  /** Each message looks for itself: the one before it may just have started a process. */
  private holdBack(message: PushMessage): Observable<PushMessage> {
    return this.delayPush().pipe(
      betweenActions(),
      filter(Boolean),
      take(1),
      map(() => message),
    );
  }
}
