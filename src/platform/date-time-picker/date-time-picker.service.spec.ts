import { TestBed } from '@angular/core/testing';
import type { PopoverOptions } from '@ionic/angular';
import { PopoverController } from '../overlays/popover-controller';
import { provideStore, Store } from '@ngxs/store';
import { toLocalIsoSeconds } from '../../core/dates/iso-texts';
import { SetLastStateChangeTimestamp } from '../../state/app/app.actions';
import { AppState } from '../../state/app/app.state';
import { FileLogService } from '../../storage/log/file-log.service';
import { DateTimePickerService } from './date-time-picker.service';

const now = new Date(2024, 2, 5, 10, 15, 30);
const at = (day: number, time = '00:00') => new Date(`2024-03-0${day}T${time}`);

describe('DateTimePickerService', () => {
  let asked: Record<string, unknown> | undefined;
  let answer: string | null;
  let picker: DateTimePickerService;

  beforeEach(() => {
    vi.useFakeTimers({ now, toFake: ['Date'] });
    asked = undefined;
    answer = null;
    const create = async ({ componentProps }: PopoverOptions) => {
      asked = componentProps;
      return { present: async () => undefined, onDidDismiss: async () => ({ data: answer }) };
    };
    TestBed.configureTestingModule({
      providers: [
        provideStore([AppState]),
        { provide: PopoverController, useValue: { create } },
        { provide: FileLogService, useValue: { writeLogMessage: () => undefined } },
      ],
    });
    picker = TestBed.inject(DateTimePickerService);
  });

  afterEach(() => vi.useRealTimers());

  function reportLast(date: Date | string): void {
    const text = typeof date === 'string' ? date : date.toISOString();
    TestBed.inject(Store).dispatch(new SetLastStateChangeTimestamp(text));
  }

  it.each([
    ['nothing was reported yet', ''],
    ['the last report lies behind', at(5, '09:15')],
    ['the last report is unreadable', 'soon'],
  ])('takes the present time for today when %s', async (_, last) => {
    reportLast(last);
    expect(await picker.optionalPickDateTime(at(5))).toEqual(now);
    expect(asked).toBeUndefined();
  });

  it.each([
    ['yesterday', at(4), '', false, at(4), at(4, '23:59'), at(4)],
    ['the end of yesterday', at(4), '', true, at(4), at(4, '23:59'), at(4, '23:59')],
    ['yesterday after a report', at(4), at(4, '14:00'), true, at(4, '14:00'), at(4, '23:59'), at(4, '14:00')],
    [
      'yesterday, reported today',
      at(4),
      at(5, '08:00'),
      false,
      at(5, '08:00'),
      at(5, '23:59'),
      at(5, '08:00'),
    ],
    ['today, with the clock behind', at(5), at(6, '09:00'), false, at(5), at(6, '23:59'), at(5)],
    ['tomorrow', at(6), '', false, at(6), at(6, '23:59'), at(6)],
    ['tomorrow after a report of today', at(6), at(5, '08:00'), false, at(6), at(6, '23:59'), at(6)],
    ['the end of tomorrow', at(6), at(5, '08:00'), true, at(6), at(6, '23:59'), at(6, '23:59')],
  ])('asks for a time of %s', async (_, day, last, showTitle, min, max, value) => {
    reportLast(last);
    answer = toLocalIsoSeconds(max);
    expect(await picker.optionalPickDateTime(day, showTitle)).toEqual(max);
    const dates = ['min', 'max', 'value'].map((name) => new Date(String(asked?.[name])));
    expect(dates).toEqual([min, max, value]);
    expect(asked).toMatchObject({ disableCancel: true, showTitle, presentation: 'date-time' });
  });

  it('gives no time before the last report, whose seconds the calendar drops', async () => {
    const last = at(4, '14:00:30.250');
    reportLast(last);
    answer = '2024-03-04T14:00:00';
    expect(await picker.optionalPickDateTime(at(4))).toEqual(last);
  });

  it('takes the present time when no time was picked', async () => {
    expect(await picker.optionalPickDateTime(at(4))).toEqual(now);
    expect(await picker.pickDate(at(1), at(3))).toBeNull();
  });
});
