import { inject, Injectable, type Provider } from '@angular/core';
import { ANSWER_HANDLERS, AnswerHandler } from '../../answers/answer-handler';
import { getLocalChangeNr } from '../../answers/local-change-numbers';
import { EntityDataService } from '../../data/entity-data.service';
import type { RequestResponse } from '../request-queue-item';

/** Stores a booking under the server's number, as the areas of work do with what is made on the phone. */
@Injectable({ providedIn: 'root' })
class BookingNumbers extends AnswerHandler {
  private readonly entityData = inject(EntityDataService);

  handle({ request, response }: RequestResponse): void {
    const localNumber = getLocalChangeNr(request.localChanges, 'SCService2Call');
    const booking = this.entityData.getById('SCService2Call', localNumber);
    if (!response.success || !booking) return;
    this.entityData.upsert('SCService2Call', [{ ...booking, NR: Number(response.response?.['BookingNr']) }]);
    this.entityData.delete('SCService2Call', [booking.NR]);
  }
}

export const numberBookings: Provider = {
  provide: ANSWER_HANDLERS,
  useValue: { MobileRegisterService: async () => BookingNumbers },
};
