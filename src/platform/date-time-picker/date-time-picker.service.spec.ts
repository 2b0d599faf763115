import { TestBed } from '@angular/core/testing';
import type { PopoverOptions } from '@ionic/angular';
import { PopoverController } from '../overlays/popover-controller';
import { toLocalIsoSeconds } from '../../core/dates/iso-texts';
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
      providers: [{ provide: PopoverController, useValue: { create } }],
    });
    picker = TestBed.inject(DateTimePickerService);
  });

  afterEach(() => vi.useRealTimers());

  it('asks for a time between two others', async () => {
    answer = '2024-03-04T17:20:00';
    const question = { min: at(4, '14:00'), max: now, defaultValue: at(4, '16:30'), disableCancel: true };
    expect(await picker.pickDateTime(question)).toEqual(at(4, '17:20'));
    const dates = ['min', 'max', 'value'].map((name) => new Date(String(asked?.[name])));
    expect(dates).toEqual([at(4, '14:00'), now, at(4, '16:30')]);
    expect(asked).toMatchObject({ disableCancel: true, showTitle: false, presentation: 'date-time' });
  });

  it('gives no time before the earliest, whose seconds the calendar drops', async () => {
    const min = at(4, '14:00:30.250');
    answer = '2024-03-04T14:00:00';
    expect(await picker.pickDateTime({ min, max: now, defaultValue: min })).toEqual(min);
  });

  it.each([
    ['on today', at(1), at(6), at(5)],
    ['on the first day, where today can’t be picked', at(1), at(3), at(1)],
  ])('opens a calendar %s', async (_, min, max, value) => {
    expect(await picker.pickDate(min, max)).toBeNull();
    expect(asked).toMatchObject({ presentation: 'date', value: toLocalIsoSeconds(value) });
  });
});
