/*
 * Fills workflow texts from records, the running process and its last output, and checks the
 * result both ways the service offers: as a single answer and as a stream that emits again after a
 * change. The setup stores two tasks, silences the log and gets hold of the subject that switches
 * the language. Tests that look into the log put a mock of their own in its place. Others collect
 * the emitted texts in an array, change something and compare the whole sequence.
 */
import { TestBed } from '@angular/core/testing';
import { type Store } from '@ngxs/store';
import { EnumDistanceUnit } from '../../core/entities/enums/reports/enum-distance-unit';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { TimerService } from '../../platform/timers/timer.service';
import { SetDistanceUnit } from '../../state/app/app.actions';
import { CreateOrReplace, Update } from '../../state/entities/entities.actions';
import type { WorkflowText } from '../../state/oxel/definitions/workflow-text';
import type { ActivityInstance } from '../../state/oxel/instances';
import { FileLogService } from '../../storage/log/file-log.service';
import { InterpolationService } from './interpolation.service';
import { type LocalizationFake, runProcess, setUpRecords } from './services.fixture';

/** No process and no choice on the screen says which task is meant: that is the first. */
const context = { parentGuid: 'process' };
const arrival = new Date(2024, 4, 1, 8, 5);

let store: Store;
let interpolation: InterpolationService;
let language: LocalizationFake['translationChanged'];

beforeEach(() => {
  store = setUpRecords();
  // 1609.344 metres are exactly one mile, which makes the distance 1,6 kilometres or 1 mile in the
  // tests below.
  store.dispatch(
    new CreateOrReplace('Task', [
      { Nr: 1, Name: 'Rossi', Status: 4, TourApproachInMeters: 1609.344, DateFrom: arrival },
      { Nr: 2, Name: 'Meier', Status: 6 },
    ]),
  );
  // Some of the texts below contain names or conditions that get reported, so the method that
  // writes the log is replaced on the injected instance.
  Object.assign(TestBed.inject(FileLogService), { writeLogMessage: vi.fn() });
  interpolation = TestBed.inject(InterpolationService);
  language = (TestBed.inject(LocalizationService) as unknown as LocalizationFake).translationChanged;
});

// The spoken language comes first, then English, then whatever there is, as with the Danish text.
// An empty German text still counts as the German one, and a text with an unclosed brace is left
// as it stands.
it.each<[WorkflowText | null, string, string]>([
  [
    [
      { lang: 'de', text: 'Auftrag' },
      { lang: 'en', text: 'Order' },
    ],
    'de',
    'Auftrag',
  ],
  [
    [
      { lang: 'de', text: 'Auftrag' },
      { lang: 'en', text: 'Order' },
    ],
    'it',
    'Order',
  ],
  [[{ lang: 'da', text: 'Opgave' }], 'it', 'Opgave'],
  [
    [
      { lang: 'de', text: '' },
      { lang: 'en', text: 'Order' },
    ],
    'de',
    '',
  ],
  [[], 'de', ''],
  [null, 'de', ''],
  ['Order', 'de', 'Order'],
  ['{{ Task.Name', 'de', '{{ Task.Name'],
])('chooses from %j in %s "%s"', (text, spoken, chosen) => {
  language.next(spoken);
  expect(interpolation.getCustomTextValue(text, context)).toBe(chosen);
  interpolation.selectCustomTextValue(text, context).subscribe((value) => expect(value).toBe(chosen));
  // Both checks must have run: without this, a stream that emits nothing would pass unnoticed. It
  // also rules out a second emission.
  expect.assertions(2);
});

// A value standing alone is formatted, but a filter or a calculation gets the raw one: status 4
// doubles to 8. Beside other text, "2 * Task.Status" isn't taken as an expression and stays as
// written, while "Task.Status * 2" is filled.
it.each<[string, string]>([
  ['{{ Task.Name }} {{ Task.Status }}', 'Rossi task_status_04_approach'],
  ['{{ Task.Status | length }}', '0'],
  ['{{ Task.Status * 2 }}', '8'],
  ['Total: {{ Task.Status * 2 }}', 'Total: 8'],
  ['Total: {{ 2 * Task.Status }}', 'Total: {{ 2 * Task.Status }}'],
  ['{{@if(Task.Status == 4)}}under way{{/if}}', 'under way'],
  // The same key is needed once formatted and once raw: the later place in the text decides.
  ['{{@if(Task.Status == 4)}}under way{{#else}}{{ Task.Status }}{{/if}}', 'task_status_04_approach'],
  ['{{ Task.items | length }}', '2'],
  ['{{@each(Task.groups) => row}}{{ row.Task.Name }};{{/each}}', 'Rossi;Meier;'],
  ['{{ Customer.Name }}{{ Task.DepotStop }}', 'common_no'],
  ['{{ Task.constructor }}{{ Output.constructor }}', ''],
  ['{{ Output.Answer }} {{ Output.Record.Name }}', 'Yes Ann'],
  ['{{ Process.LoopCounter }}/{{ Process.State }} {{ Process.ActivityName }}', '3/1 Check'],
])('fills %j: "%s"', (text, filled) => {
  // Process.ActivityName comes about in steps: the process names its current activity, the
  // activity's id leads to the flow element Task_Check, and that is called "Check".
  const activity = { guid: 'activity', id: 'Task_Check' } as ActivityInstance;
  const definition = { id: 'Process_Day', flowElements: { Task_Check: { id: 'Task_Check', name: 'Check' } } };
  runProcess(
    store,
    {
      loopCounter: 2,
      currentActivity: 'activity',
      lastTaskOutput: { Answer: 'Yes', Record: { Name: 'Ann' } },
    },
    { instances: { activity }, definitions: { rootElements: { Process_Day: definition } } as never },
  );
  expect(interpolation.getCustomTextValue(text, context)).toBe(filled);
  interpolation.selectCustomTextValue(text, context).subscribe((value) => expect(value).toBe(filled));
  expect.assertions(2);
});

it('leaves a date readable as the same moment when it does not format', () => {
  // The last argument turns the formatting off. The test parses the text again, so it leaves open
  // how exactly the date is written.
  const text = interpolation.getCustomTextValue('{{ Task.DateFrom }}', context, false);
  expect(new Date(text)).toEqual(arrival);
});

it('fills a text anew when a value, the language or the distance unit changes', () => {
  const texts: string[] = [];
  const source = [
    { lang: 'de', text: '{{ Task.Name }}: noch {{ Task.TourApproachInMeters }}' },
    { lang: 'en', text: '{{ Task.Name }}: {{ Task.TourApproachInMeters }} left' },
  ];
  interpolation.selectCustomTextValue(source, context).subscribe((text) => texts.push(text));
  // Task 2 isn't the one the text shows, so this update adds nothing to the list: five steps,
  // counting the subscription, give four texts.
  store.dispatch(new Update('Task', 2, { Name: 'Huber' }));
  store.dispatch(new Update('Task', 1, { Name: 'Bianchi' }));
  store.dispatch(new SetDistanceUnit(EnumDistanceUnit.enumdistanceunit_miles));
  language.next('en');
  expect(texts).toEqual([
    'Rossi: noch 1,6 global_measurement_kilometer_abbrev',
    'Bianchi: noch 1,6 global_measurement_kilometer_abbrev',
    'Bianchi: noch 1 global_measurement_miles_abbrev',
    'Bianchi: 1 global_measurement_miles_abbrev left',
  ]);
});

it('follows the name of a record that a value stands for', () => {
  const texts: string[] = [];
  const engineer = (Name: string) => new CreateOrReplace('Engineer', [{ Nr: 7, Name, Phone: '1' }]);
  store.dispatch(new Update('Task', 1, { TourEngineerNr: 7 }));
  interpolation
    .selectCustomTextValue('{{ Task.TourEngineerNr }}', context)
    .subscribe((text) => texts.push(text));
  // Until the engineer exists the text shows the bare number 7. The new phone number changes the
  // record but not its name, so no text follows from it.
  store.dispatch(engineer('Ann'));
  store.dispatch(new Update('Engineer', 7, { Phone: '2' }));
  store.dispatch(new Update('Engineer', 7, { Name: 'Ann Smith' }));
  expect(texts).toEqual(['7', 'Ann', 'Ann Smith']);
});

describe('a text with a condition that cannot be decided', () => {
  // With "soon" in Info the date can't be read, so the condition is undecided and the text takes
  // its else branch.
  const source = "{{ Task.Name }}{{@if(date(Task.Info) == '2024-05-01')}} today{{#else}} later{{/if}}";
  const writeLogMessage = vi.fn();

  beforeEach(() => {
    // The mock is shared by the tests of this block, so calls from one would count in the next.
    writeLogMessage.mockClear();
    Object.assign(TestBed.inject(FileLogService), { writeLogMessage });
    store.dispatch(new Update('Task', 1, { Info: 'soon' }));
  });

  it('is shown without it, and the log tells why', () => {
    const texts: string[] = [];
    interpolation.selectCustomTextValue(source, context).subscribe((text) => texts.push(text));
    expect(interpolation.getCustomTextValue(source, context)).toBe('Rossi later');
    store.dispatch(new Update('Task', 1, { Info: '2024-05-01' }));
    expect(texts).toEqual(['Rossi later', 'Rossi today']);
    // The stream and the single answer both meet the same undecidable condition, but it is logged
    // once.
    expect(writeLogMessage).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('could not cast'));
  });

  it('is no data', () => {
    // Text meant as data fails with the reason, where text for the screen would fall back to the
    // else branch.
    expect(() => interpolation.getTextForData(source, context)).toThrow('could not cast');
  });
});

it('tells the log of names that do not exist: they read like empty fields', () => {
  const writeLogMessage = vi.fn();
  Object.assign(TestBed.inject(FileLogService), { writeLogMessage });
  // Four names without a value, of which two are reported: a field that Task doesn't have and an
  // entity that nobody knows. Task.UserField1 and the missing output stay silent.
  const text = '{{ Task.Nane }}{{ Task.UserField1 }}{{ Tsk.Name }}{{ Output.any }}';
  // The second round shows that a mistake already told isn't told again.
  for (let time = 0; time < 2; time++) expect(interpolation.getCustomTextValue(text, context)).toBe('');
  expect(writeLogMessage.mock.calls).toEqual([
    ['workflow: there is no field Task.Nane'],
    ['workflow: nothing is known of Tsk'],
  ]);
});

it('compares dates of records by their day', () => {
  // The moment itself has a time of day; only because date() cuts both sides to the day are they
  // equal.
  store.dispatch(new Update('Task', 1, { DateFrom: new Date() }));
  const text = '{{ Task.Name }}{{@if(date(Task.DateFrom) == date(now()))}} today{{/if}}';
  expect(interpolation.getCustomTextValue(text, context)).toBe('Rossi today');
});

it('follows the clock in a text that speaks of the time', () => {
  vi.useFakeTimers({ now: new Date(2024, 4, 1, 11, 59) });
  const texts: string[] = [];
  const text = "{{@if(time(now()) < '12:00')}}Good morning{{#else}}Good afternoon{{/if}}";
  interpolation.selectCustomTextValue(text, context).subscribe((greeting) => texts.push(greeting));
  // Setting the clock fires no timers, so the timer service is told to signal the change. At 12:00
  // the time is no longer less than "12:00", and the greeting turns.
  vi.setSystemTime(new Date(2024, 4, 1, 12));
  TestBed.inject(TimerService).triggerChange();
  expect([...texts, interpolation.getCustomTextValue(text, context)]).toEqual([
    'Good morning',
    'Good afternoon',
    'Good afternoon',
  ]);
  vi.useRealTimers();
});
