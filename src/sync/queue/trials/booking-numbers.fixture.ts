import { inject, Injectable, type Provider } from '@angular/core';
import { ANSWER_HANDLERS, AnswerHandler } from '../../answers/answer-handler';
import { getLocalChangeNr } from '../../answers/local-change-numbers';
import { RecordNumbers } from '../../data/record-numbers';
import type { RequestResponse } from '../request-queue-item';

@Injectable({ providedIn: 'root' })
class BookingNumbers extends AnswerHandler {
  private readonly numbers = inject(RecordNumbers);

  handle({ request, response }: RequestResponse): void {
    const from = getLocalChangeNr(request.localChanges, 'SCService2Call');
    if (!response.success || from === null) return;
    this.numbers.give({ entityName: 'SCService2Call', from, to: Number(response.response?.['BookingNr']) });
  }
}

export const numberBookings: Provider = {
  provide: ANSWER_HANDLERS,
  useValue: { MobileRegisterService: async () => BookingNumbers },
};
