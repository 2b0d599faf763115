/*
 * Checks how an answer of the server becomes a verdict, an alert and a synchronisation. Each row
 * gives the answer, whether it counts as accepted and the message to be shown, where undefined
 * means that no alert appears.
 */
import { TestBed } from '@angular/core/testing';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { ResponseService } from '../../../sync/answers/response.service';
import { DataService } from '../../../sync/data/data.service';
import { WebServiceResultCode as Code } from '../../../sync/messages/web-service-result-code';
import type { QVResponse } from '../../../sync/transport/qv-response';
import { PoolRefusalsService } from './pool-refusals.service';

const alert = vi.fn();
const sync = vi.fn();

// The two mocks serve all rows; without clearing, the calls of one row would be counted in the
// next.
beforeEach(() => vi.clearAllMocks());

it.each<[string, Partial<QVResponse>, boolean, string | undefined]>([
  ['accepts', { success: true, httpStatus: 200 }, true, undefined],
  [
    'knows another active call',
    { httpStatus: 200, result: Code.RueckmeldungAuftragFalscheReihenfolge },
    false,
    'callprocess_taskerror_call_pool_other_task_active',
  ],
  [
    'refuses for a reason of its own',
    { httpStatus: 200, result: 77 },
    false,
    'callprocess_taskerror_activecallchanged',
  ],
  ['fails', { httpStatus: 503 }, false, 'global_connection_error'],
  ['is silent, which is told already', { httpStatus: 0 }, false, undefined],
])('tells what there is to tell when the server %s', async (_, answer, isAccepted, message) => {
  // The error handling is replaced by the bare success flag. That is undefined in the refused
  // rows, yet isAccepted must give a real false.
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertService, useValue: { alert } },
      { provide: DataService, useValue: { sync } },
      { provide: ResponseService, useValue: { handleResponseError: ({ success }: QVResponse) => success } },
    ],
  });
  expect(await TestBed.inject(PoolRefusalsService).isAccepted(answer as QVResponse)).toBe(isAccepted);
  expect(alert.mock.lastCall?.[0]).toBe(message);
  // Only a refusal that came with status 200 leads to a synchronisation; 503 and 0 don't.
  expect(sync).toHaveBeenCalledTimes(answer.httpStatus === 200 && !isAccepted ? 1 : 0);
});
