import { Injectable } from '@angular/core';
import { type Observable, Subject } from 'rxjs';
import type { LayoutMessage } from './layout-message';

/**
 * Carries the presses of buttons to the layout that holds them. Each layout has one of its own: a button in a dialog, or
 * in a row of a list, says nothing to the screen behind it.
 */
@Injectable()
export class CommunicationService {
  private readonly messages = new Subject<LayoutMessage>();

  sendMessage(message: LayoutMessage): void {
    this.messages.next(message);
  }

  /** The messages from now on. */
  getMessage(): Observable<LayoutMessage> {
    return this.messages;
  }
}
