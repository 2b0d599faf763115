/*
 * Calls the service with a stubbed queue and checks the message as it would be written for the
 * server, not the request object. The stub records each request, and sent() serialises the newest
 * one and lists its elements, so it must be called after the service has finished. The settings
 * and the office's midnight are stubbed too, which keeps the expected values fixed.
 */
import { TestBed } from '@angular/core/testing';
import { startOfDay } from 'date-fns';
import { unsetDate } from '../../../core/dates/date-tests';
import { AppSettingsService } from '../../../platform/settings/app-settings.service';
import { OfficeMidnightService } from '../../../sync/data/office-midnight.service';
import { serializeRequest } from '../../../sync/messages/request-body';
import { RequestService } from '../../../sync/queue/request.service';
import { AppointmentsService } from './appointments.service';

/**
 * Months count from 0, so this is 5 March 2024, at 9, 8 and 10 o'clock. The proposal's time lies
 * inside the window from start to end.
 */
const [time, start, end] = [9, 8, 10].map((hour) => new Date(2024, 2, 5, hour));
/**
 * The answer has no response in it, which the service has to hand on as null.
 */
const executeRequest = vi.fn(async () => ({}));
let appointments: AppointmentsService;

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [
      { provide: AppSettingsService, useValue: { activeResourceId: 'R17' } },
      { provide: RequestService, useValue: { executeRequest } },
      { provide: OfficeMidnightService, useValue: { of: async (day: Date) => startOfDay(day) } },
    ],
  });
  appointments = TestBed.inject(AppointmentsService);
});

/** The elements of the message that went out. */
function sent(): string[] {
  // The stub is declared without parameters, so the type of its argument has to be given here.
  const [request] = executeRequest.mock.lastCall as unknown as [Parameters<typeof serializeRequest>[0]];
  // Takes only elements that directly hold some text. Empty ones don't match, and this is what
  // lets a case count the elements that carry a value.
  return [...serializeRequest(request).matchAll(/<(\w+)>([^<]+)</g)].map(
    ([, name, value]) => `${name} ${value}`,
  );
}

it('asks for the days and times between two moments', async () => {
  expect(await appointments.getAppointments(17, time, end)).toBeNull();
  // Cuts a moment down to day and minute, so that the rest of it, such as seconds, plays no part.
  // The days are at midnight, while the times keep their hour: 9:00 goes out as 00:00 in DateFrom
  // and as 09:00 in TimeFrom.
  expect(sent().map((element) => element.replace(/T(\d\d:\d\d).*/, ' $1'))).toEqual([
    'QVID 17',
    'FunctionCode 1',
    'Condition 2',
    'DateFrom 2024-03-05 00:00',
    'DateTo 2024-03-05 00:00',
    'TimeFrom 2024-03-05 09:00',
    'TimeTo 2024-03-05 10:00',
    'FixedFieldManagerID R17',
  ]);
});

// The columns after the title are: exactly, the window of the proposal, the expected
// ConfirmTimeWindow and the number of Timeslot elements. The flag is true only for an exact
// confirmation without a window that is set. A window goes out only when exactness is asked for,
// hence 2 elements in the second row and 0 in the first.
it.each([
  ['with a window', false, { TimeslotStart: start, TimeslotEnd: end }, 'false', 0],
  ['with a window', true, { TimeslotStart: start, TimeslotEnd: end }, 'false', 2],
  ['without a window', true, {}, 'true', 0],
  ['without a window', false, {}, 'false', 0],
  ['with an unset window', true, { TimeslotStart: unsetDate, TimeslotEnd: unsetDate }, 'true', 0],
])('confirms a proposal %s (exactly: %s)', async (_, exactly, slot, fixesWindow, slots) => {
  await appointments.confirmAppointment(17, { Time: time, ...slot }, exactly);
  expect(sent()).toContain(`ConfirmTimeWindow ${fixesWindow}`);
  expect(sent().filter((element) => element.startsWith('Timeslot'))).toHaveLength(slots);
});
