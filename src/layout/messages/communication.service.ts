import { Injectable } from '@angular/core';
import { filter, type Observable, Subject } from 'rxjs';
import type { LayoutMessage } from './layout-message';

/**
 * Carries what elements report to the layout that holds them. Each layout has one of its own: a button in a dialog, or
 * in a row of a list, says nothing to the screen behind it.
 */
@Injectable()
export class CommunicationService {
  private readonly messages = new Subject<LayoutMessage>();

  sendMessage(message: LayoutMessage): void {
    this.messages.next(message);
  }

  /** The messages from now on. */
  getMessage<Source extends LayoutMessage['source']>(
    source: Source,
  ): Observable<Extract<LayoutMessage, { source: Source }>> {
    return this.messages.pipe(
      filter((message): message is Extract<LayoutMessage, { source: Source }> => message.source === source),
    );
  }
}
