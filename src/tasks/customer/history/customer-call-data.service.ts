/*
 * Asks the server for a customer's calls and reduces the response to a list or null. Every call of
 * the method sends a request of its own, and a failure of the request itself passes through to the
 * caller.
 */
import { inject, Injectable } from '@angular/core';
import { isDefined } from '../../../core/utility/values/type-tests';
import {
  MobileGetCustomerCallHistoryRequest,
  type MobileGetCustomerCallHistoryResponse,
} from '../../../sync/messages/calls/mobile-get-customer-call-history';
import { RequestService } from '../../../sync/queue/request.service';

export type CustomerCallHistoryItem = NonNullable<MobileGetCustomerCallHistoryResponse['Calls']>[number];

export interface CallHistoryFilters {
  readonly callTypeId?: number | null;
}

const usualAmount = 20;

/** Asks the server for the calls that a customer has had. Nothing of them is kept. */
@Injectable({ providedIn: 'root' })
export class CustomerCallDataService {
  private readonly request = inject(RequestService);

  /** Null when no answer came. */
  async loadCustomerCallHistoryItems(
    customerId: number,
    { callTypeId }: CallHistoryFilters,
    amount?: number | string,
  ): Promise<readonly CustomerCallHistoryItem[] | null> {
    // An amount that is missing, empty, zero or no number falls back to 20, while '50' becomes 50.
    // The call type is spread in only when there is one; 0 counts as one.
    const request = new MobileGetCustomerCallHistoryRequest({
      CustomerId: customerId,
      Amount: Number(amount) || usualAmount,
      ...(isDefined(callTypeId) && { CallTypeId: callTypeId }),
    });
    const { response } = await this.request.executeRequest(request);
    // An empty list is an answer and is returned as such.
    return Array.isArray(response?.Calls) ? response.Calls : null;
  }
}
