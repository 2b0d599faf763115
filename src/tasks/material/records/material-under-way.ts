import { inject, Injectable, signal } from '@angular/core';
import { recordsUnderWay } from '../../../sync/queue/records-under-way';
import { type AddRequestData, RequestService } from '../../../sync/queue/request.service';

const webServices = {
  MaterialOrder: 'MobileMaterialOrder',
  MaterialPosting: 'MobileMaterialBooking',
} as const;

/**
 * Material goes to the server once. What a waiting request carries is neither sent again nor changed nor deleted until
 * its answer is there.
 */
@Injectable({ providedIn: 'root' })
export class MaterialUnderWay {
  private readonly request = inject(RequestService);
  private readonly sendings = signal(0);

  /** The server doesn't know the record and no request carries it. Screens that ask in a signal follow the queue. */
  isOnlyHere(entityName: keyof typeof webServices, nr: number): boolean {
    this.sendings();
    if (nr >= 0) return false;
    return !recordsUnderWay(this.request.getRequests(), webServices[entityName], entityName).has(String(nr));
  }

  /** Done when the requests are stored on the device. */
  async send(requests: readonly AddRequestData[]): Promise<void> {
    const stored = this.request.addRequests(requests);
    this.sendings.update((count) => count + 1);
    await stored;
  }
}
