/*
 * Passes entries of the day to ItemDetailsService and reads what it hands to a mocked
 * AlertService. show() returns header, sub header and message in that order, and the expected
 * labels are translation keys. The checks cover calls, containers, interruptions, breaks and
 * absences.
 */
import { TestBed } from '@angular/core/testing';
import { setUpRecords } from '../../../expressions/services/services.fixture';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { CreateOrReplace } from '../../../state/entities/entities.actions';
import type { CallListItem } from '../../../work/day/call-list-item';
import { breakItem, callItem, interruptionItem } from '../../../work/day/call-list-items.fixture';
import { ItemDetailsService } from './item-details.service';

/**
 * Local time, as the dialog prints it, so 12:00 is expected in whatever time zone the tests run.
 */
const noon = new Date(2024, 2, 5, 12);
const showAlertWithOptions = vi.fn();

/** What the dialog says, part by part. */
async function show(item: CallListItem): Promise<string[]> {
  // The mock is shared by all tests, so older calls have to go before lastCall can be relied on.
  showAlertWithOptions.mockClear();
  await TestBed.inject(ItemDetailsService).show(item);
  // Without a dialog lastCall is undefined; the empty object then gives three undefined parts
  // instead of an error.
  const [{ header, subHeader, message }] = showAlertWithOptions.mock.lastCall ?? [{}];
  return [header, subHeader, message];
}

beforeEach(() => {
  // The mock is provided first, because TestBed accepts no more providers once something has been
  // injected.
  TestBed.configureTestingModule({
    providers: [{ provide: AlertService, useValue: { showAlertWithOptions } }],
  });
  setUpRecords().dispatch(new CreateOrReplace('InterruptionType', [{ Nr: 7, Name: 'Store' }]));
});

it('tells of a call what is known, and takes nothing in it for markup', async () => {
  const TaskType = { Nr: 1, localizedLabel: 'Repair' };
  const call = {
    Name: 'A & B',
    Street: '<b>Hill</b> 1',
    City: 'Lind',
    Comment: '<img src=x onerror=alert(1)>',
  };
  const item = callItem({ ...call, Status: 2, TourArrival: noon, Duration: 75 }, { TaskType });
  const [header, subHeader, message] = await show(item);
  expect([header, subHeader]).toEqual(['A & B', 'task_status_confirmed - Repair']);
  // The blank before Lind is the one between postal code and city; it stays although the code is
  // missing.
  expect(message).toContain('&lt;b&gt;Hill&lt;/b&gt; 1<br> Lind');
  expect(message).toContain('&lt;img src=x');
  // 75 minutes are told as 1 hour and 15.
  expect(message).toMatch(/12:00<br>scheduler_task_detail_duration_label 1 global_time_hours_abbrev 15/);
  expect(message).not.toContain('contact_label');
});

it('never tells the type of a container', async () => {
  const TaskType = { Nr: 1, localizedLabel: 'Repair' };
  expect((await show(callItem({ Status: 2 }, { Type: 'container', TaskType })))[1]).toBe(
    'task_status_confirmed',
  );
});

// Type 7 is in the store and gives its name; 8 is not, so the general label takes its place.
it.each([
  ['Store', 7],
  ['global_label_absenceduringtheday', 8],
])('tells when an interruption is: %s', async (label, InterruptionTypeNr) => {
  const item = interruptionItem(
    { InterruptionTypeNr, Start: noon, Duration: 45, Text: '<i>Tyres</i>' },
    { time: noon },
  );
  const [header, subHeader, message] = await show(item);
  expect([header, subHeader]).toEqual([label, '45 global_time_minutes_abbrev']);
  // The end is worked out: 12:00 and 45 minutes make 12:45.
  expect(message).toMatch(/12:00<br>.*12:45.*&lt;i&gt;Tyres/);
});

it('tells when a break is, and nothing of an absence', async () => {
  const data = { start: noon, end: new Date(2024, 2, 5, 12, 30), duration: 30 };
  const [header, , message] = await show(breakItem({ breakType: 3, data }));
  expect(header).toBe('global_label_pause3');
  expect(message).toMatch(/12:00<br>.*12:30/);

  const absence = { NR: 5, hexColor: '#112233', localizedTitle: 'Training' };
  await show({ ...interruptionItem({}), Type: 'absence', data: absence });
  // show() has cleared the mock, so the dialog of the break above doesn't count.
  expect(showAlertWithOptions).not.toHaveBeenCalled();
});
