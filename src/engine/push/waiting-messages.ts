import { inject, Injectable } from '@angular/core';
import { BehaviorSubject, distinct, mergeMap, type Observable } from 'rxjs';
import { parseJson } from '../../core/utility/records/json';
import type { PushMessage } from '../../platform/plugins/push-notification/push-notification.plugin';
import { FollowedSettings } from '../../storage/followed-settings';

interface WaitingMessage {
  readonly elementId: string;
  readonly message: PushMessage;
}

const settingName = 'waitingMessages';

/**
 * What events of the workflow have yet to hear, such as the next urgent call while one is at hand. It outlasts a restart:
 * nobody sends a message twice.
 */
@Injectable({ providedIn: 'root' })
export class WaitingMessages {
  private readonly settings = inject(FollowedSettings);
  private readonly waiting = new BehaviorSubject<readonly WaitingMessage[]>([]);

  async restore(): Promise<void> {
    try {
      const stored = parseJson<readonly WaitingMessage[]>(await this.settings.read(settingName)) ?? [];
      if (stored.length) this.waiting.next([...stored, ...this.waiting.value]);
    } finally {
      this.settings.follow(settingName, this.waiting);
    }
  }

  /** Each once, in the order in which they came. */
  getStreamFor(elementId: string): Observable<PushMessage> {
    return this.waiting.pipe(
      mergeMap((waiting) =>
        waiting.flatMap((entry) => (entry.elementId === elementId ? [entry.message] : [])),
      ),
      distinct(),
    );
  }

  add(elementId: string, message: PushMessage): void {
    this.waiting.next([...this.waiting.value, { elementId, message }]);
  }

  remove(elementId: string, message: PushMessage): void {
    const isIt = (entry: WaitingMessage) => entry.elementId === elementId && entry.message === message;
    this.waiting.next(this.waiting.value.filter((entry) => !isIt(entry)));
  }

  clear(): void {
    this.waiting.next([]);
  }
}
