import { provideZonelessChangeDetection } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { describeInTimeZones } from '../../core/dates/time-zones.fixture';
import { DateFormatter } from '../../platform/format/date-formatter';
import { InputDatetimeComponent } from './input-datetime.component';

/** By the clock of the day's time zone; formatters keep the zone in which they were made. */
const formatter: Partial<DateFormatter> = {
  formatDateShort: (date) => `${date.getDate()}.${date.getMonth() + 1}.`,
  formatTime: (date) => `${date.getHours()}:${date.getMinutes()}`,
};

describeInTimeZones('a date field', () => {
  let fixture: ComponentFixture<InputDatetimeComponent>;
  const shown = async () => {
    await fixture.whenStable();
    return (fixture.nativeElement as HTMLElement).querySelector('button')!.textContent?.trim();
  };

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideZonelessChangeDetection(), { provide: DateFormatter, useValue: formatter }],
    });
    fixture = TestBed.createComponent(InputDatetimeComponent);
  });

  it.each([
    ['date', '2024-05-01', '1.5.'],
    ['date', '', ''],
    ['time', '2024-05-01T23:45:00', '23:45'],
  ])('shows as %s: %j', async (presentation, value, text) => {
    fixture.componentRef.setInput('presentation', presentation);
    fixture.componentRef.setInput('inputValue', value);
    expect(await shown()).toBe(text);
  });

  it('keeps what a form holds, but for nothing', async () => {
    fixture.componentRef.setInput('presentation', 'date');
    const field = fixture.componentInstance;
    field.writeValue('2024-05-01');
    field.writeValue(null);
    expect(await shown()).toBe('1.5.');
  });
});

it('opens its own calendar, also where another screen has a field of the same name', async () => {
  TestBed.configureTestingModule({
    providers: [provideZonelessChangeDetection(), { provide: DateFormatter, useValue: formatter }],
  });
  const presented = await Promise.all(
    ['kept from before', 'open'].map(async () => {
      const field = TestBed.createComponent(InputDatetimeComponent);
      field.componentRef.setInput('id', 'day');
      field.componentRef.setInput('presentation', 'date');
      await field.whenStable();
      const element = field.nativeElement as HTMLElement;
      const present = vi.fn(async () => undefined);
      Object.assign(element.querySelector('ion-popover')!, { present });
      return { tap: () => element.querySelector('button')!.click(), present };
    }),
  );
  presented[1].tap();
  expect(presented.map(({ present }) => present.mock.calls.length)).toEqual([0, 1]);
});
