/*
 * Feeds made-up days to buildCallListItems and compares the resulting list, written as one line of
 * text, with the expected one. A test passes calls, workflow settings and the rest of its day to
 * the list helper, which fills in all other records. The read helper then turns the items into
 * text such as "1 2* 3", where the star stands for an item that isn't readonly. Status 6 and 7
 * count as done here, 2 as open, 4 and 5 as under way.
 */
import type { Interruption, Task, TaskType, TourData } from '../../core/entities/entity-types';
import { EnumTaskRelationType as Relation } from '../../core/entities/enums/calls/enum-task-relation-type';
import { EnumTourStatus } from '../../core/entities/enums/resources/enum-tour-status';
import type { CallListItem } from '../day/call-list-item';
import { type CallListRecords, buildCallListItems } from './build-call-list-items';
import type { TaskListConfig } from './task-list-config';

const day = new Date(2024, 4, 6);
/**
 * Local times in May 2024, as months count from 0. The third argument reaches neighbouring days:
 * at(1, 0, 7) is one o'clock in the night after the tour's day.
 */
const at = (hour: number, minute = 0, date = 6) => new Date(2024, 4, date, hour, minute);
/**
 * Breaks are planned in minutes after midnight, so a quarter to one is 12 * 60 + 45 = 765.
 */
const minutes = (hour: number, minute = 0) => hour * 60 + minute;

const ended = EnumTourStatus.tourstatus_workstart | EnumTourStatus.tourstatus_workend;
const activeTour: TourData = { Nr: 7, Date: day, Status: 16 };
/**
 * A day after the active tour, so its calls are listed only when the workflow shows future tours.
 */
const nextTour: TourData = { Nr: 8, Date: new Date(2024, 4, 7) };

interface Day {
  readonly tour?: Partial<TourData>;
  readonly otherTours?: readonly TourData[];
  readonly interruptions?: readonly Partial<Interruption>[];
  readonly taskTypes?: readonly TaskType[];
  readonly breaksAsCalls?: boolean;
  /** The calls with entries that aren't sent. */
  readonly unsent?: readonly number[];
}

/** A call with the number, place and status; the technician is there at its place's hour after eight. */
function call(Nr: number, Status: number, more: Partial<Task> = {}): Task {
  // Number and place are the same, so call 5 stands fifth and is reached at 13:00. What a test
  // passes in more is spread last and wins.
  return { Nr, Status, TourNr: 7, TourSequence: Nr, TourArrival: at(8 + Nr), ...more };
}

/**
 * The parameter day hides the date of the same name in here; the tour's date comes in through
 * activeTour.
 */
function list(tasks: readonly Task[], config: TaskListConfig = {}, day: Day = {}): CallListItem[] {
  const {
    tour,
    otherTours = [],
    interruptions = [],
    taskTypes = [],
    breaksAsCalls = false,
    unsent = [],
  } = day;
  // One merged object serves as the active tour and as an entry of tours, so both agree on number,
  // date and status.
  const active = { ...activeTour, ...tour };
  // Interruptions are numbered from 1 in the order given, unless a test sets NR itself, and belong
  // to tour 7 on its day. In that callback, at is the index and not the helper for times.
  const records: CallListRecords = {
    taskMap: Object.fromEntries(tasks.map((task) => [task.Nr, task])),
    taskTypeMap: Object.fromEntries(taskTypes.map((type) => [type.Nr, type])),
    tours: [...otherTours, active],
    interruptions: interruptions.map((interruption, at) => ({
      NR: at + 1,
      Date: active.Date,
      TourId: 7,
      ...interruption,
    })),
    absenceTypes: [{ NR: 5, Color: 0x8f5a2c, localizedTitle: 'Training' }],
    activeTour: active,
    taskListConfig: config,
    moduleBreaksAsCalls: breaksAsCalls,
    translate: (key) => key,
    hasUnsentEntries: (callNr) => unsent.includes(callNr),
  };
  return buildCallListItems(records);
}

/** "1 2* break1*": the entries by number, a star at those that are open for work, children in brackets. */
function read(items: readonly CallListItem[]): string {
  return items.map(readItem).join(' ');
}

/**
 * The checks of Type come first because they narrow data: after them only calls are left, with or
 * without children. An absence is written without a mark, so these texts don't tell whether it is
 * open.
 */
function readItem(item: CallListItem): string {
  const mark = item.readonly ? '' : '*';
  if (item.Type === 'break') return `break${item.breakType}${mark}`;
  if (item.Type === 'interruption') return `pause${item.data.NR}${mark}`;
  if (item.Type === 'absence') return item.data.localizedTitle;
  return `${item.data.Nr}${mark}${item.children ? `[${read(item.children)}]` : ''}`;
}

describe('what may be worked on', () => {
  const nothingBegun = [call(1, 6), call(2, 2), call(3, 2, { TaskType: 4 }), call(4, 2)];
  // Call 3 is under way although call 2 stands before it, so a list that merely opened the first
  // undone call would fail.
  const underWay = [call(1, 6), call(2, 2), call(3, 4), call(4, 2)];
  // The first open call is 2, in house 9. Call 4 opens with it, while 3 stays shut although it
  // shares house 5 with the finished call 1.
  const sameHouse = [
    call(1, 6, { GeoNID: 5 }),
    call(2, 2, { GeoNID: 9 }),
    call(3, 2, { GeoNID: 5 }),
    call(4, 2, { GeoNID: 9 }),
  ];
  // Links the name in the setting to type number 4, which only call 3 of nothingBegun has. Call 2
  // is open in that case too, as the first one to do.
  const parcels = { taskTypes: [{ Nr: 4, ID: 'PARCEL' }] };

  it.each<[string, Task[], TaskListConfig, string]>([
    ['the first open call', nothingBegun, {}, '1 2* 3 4'],
    ['the one under way', underWay, {}, '1 2 3* 4'],
    ['every open one by free choice', nothingBegun, { callSelectionType: 'FreeSelection' }, '1 2* 3* 4*'],
    ['no other beside the one under way', underWay, { callSelectionType: 'FreeSelection' }, '1 2 3* 4'],
    [
      'those of a type',
      nothingBegun,
      { callSelectionType: 'DefinedTaskSelection', taskTypeForSelection: 'PARCEL' },
      '1 2* 3* 4',
    ],
    ['those in the same house', sameHouse, { callSelectionType: 'NetIdSelection' }, '1 2* 3 4*'],
    ['all that are under way', [call(1, 4), call(2, 2), call(3, 5)], {}, '1* 2 3*'],
    ['nothing at the end of the day', [call(1, 6), call(2, 7)], {}, '1 2'],
  ])('%s', (_, tasks, config, text) => expect(read(list(tasks, config, parcels))).toBe(text));

  it('a container with what it carries', () => {
    // Calls inside container 1; read shows them in brackets behind it.
    const carried = (Nr: number, Status: number, more = {}) =>
      call(Nr, Status, { CarrierTaskNr: 1, ...more });
    expect(read(list([call(1, 2), call(2, 2), carried(11, 2), carried(12, 6)]))).toBe('1*[11* 12] 2');
    // Child 12 is under way, which shuts its container and its sibling as well as call 2.
    expect(read(list([call(1, 2), call(2, 2), carried(11, 2), carried(12, 4)]))).toBe('1[11 12*] 2');
    // The container itself is done, yet this child must still be dealt with and holds up call 2,
    // until the setting below lifts that.
    const due = carried(11, 2, { PreContainerStatus: 2, DateFrom: day });
    expect(read(list([call(1, 6), call(2, 2), due]))).toBe('1[11*] 2');
    expect(read(list([call(1, 6), call(2, 2), due], { ignoreRequiredContainerTasks: true }))).toBe(
      '1[11] 2*',
    );
  });

  it('a call that was begun before a container that waits', () => {
    // Free choice alone would open container 1 and its child; call 2 under way takes that away.
    const tasks = [call(1, 2), call(2, 4), call(11, 2, { CarrierTaskNr: 1 })];
    expect(read(list(tasks, { callSelectionType: 'FreeSelection' }))).toBe('1[11] 2*');
  });

  it('a call with entries that are not sent, also one that somebody else has done', () => {
    // Call 1 is done but stays open for its unsent entries, beside call 2, which is under way.
    expect(read(list([call(1, 6), call(2, 4), call(3, 2)], {}, { unsent: [1] }))).toBe('1* 2* 3');
  });

  it('no call while the tour pauses, also for a break that nobody has planned', () => {
    const tour = { Status: EnumTourStatus.tourstatus_workstart | EnumTourStatus.tourstatus_paused };
    const tasks = [call(1, 2), call(11, 2, { CarrierTaskNr: 1 }), call(2, 2)];
    const config = { callSelectionType: 'FreeSelection' };
    // The same calls and settings twice; only the status of the tour differs, and no pause is in
    // either list.
    expect([read(list(tasks, config)), read(list(tasks, config, { tour }))]).toEqual([
      '1*[11*] 2*',
      '1[11] 2',
    ]);
  });

  it('the calls of a day on which the technician is away', () => {
    expect(read(list([call(1, 2)], {}, { tour: { Type: 5 } }))).toBe('Training 1*');
  });
});

describe('which entries there are', () => {
  // Calls 1 and 2 are done, so the first open one has index 2. Showing two from there cuts the
  // list at 2 + 2 = 4 entries; with the done ones hidden first, the index is 0 and one entry is
  // left.
  const calls = [call(1, 6), call(2, 6), call(3, 2), call(4, 2), call(5, 2)];

  it.each<[TaskListConfig, string]>([
    [{ showNextCalls: 2 }, '1 2 3* 4'],
    [{ hideCompletedCalls: true }, '3* 4 5'],
    [{ hideCompletedCalls: true, showNextCalls: 1 }, '3*'],
  ])('with %j', (config, text) => expect(read(list(calls, config))).toBe(text));

  it('the first calls where all are done', () => {
    // No call is open, so the search gives -1, which has to be raised to 0: otherwise the cut
    // would fall at -1 + 2 = 1 and show a single call.
    expect(read(list([call(1, 6), call(2, 6), call(3, 6)], { showNextCalls: 2 }))).toBe('1 2');
  });

  it('those of the tours to come, but of none that is over', () => {
    const tasks = [call(1, 2, { TourNr: 8 }), call(2, 2), call(3, 2, { TourNr: 6 })];
    const otherTours = [nextTour, { Nr: 6, Date: new Date(2024, 4, 3), Status: ended }];
    expect(read(list(tasks, {}, { otherTours }))).toBe('2*');
    // Call 1 has the lower place but stands behind call 2, as the order of the tours goes before
    // the places within them. Call 3 stays away because its tour has ended.
    expect(read(list(tasks, { showFutureTourCalls: true }, { otherTours }))).toBe('2* 1');
    // The active tour is listed even when it is over.
    expect(read(list(tasks, {}, { otherTours, tour: { Status: ended } }))).toBe('2*');
  });
});

describe('pauses', () => {
  const noon = { Break1: minutes(12), Break1Minutes: 30 };
  // Reached at 9:00, 13:00 and 15:00.
  const calls = [call(1, 6), call(5, 2), call(7, 2)];

  it('stand before the first call after them, or behind the last', () => {
    const tour = { ...noon, Break2: minutes(17), Break2Minutes: 5, Break3: minutes(16), Break3Minutes: 5 };
    const items = list(calls, {}, { tour });
    expect(read(items)).toBe('1 break1* 5* 7 break3* break2*');
    // The break at 12:00 takes the number of call 5, the first one reached after it, and wins the
    // tie. Those at 16:00 and 17:00 follow the last call with 7 + 1 and 7 + 2, by their time and
    // not by their kind.
    expect(items.map(({ sequenceNumber }) => sequenceNumber)).toEqual([1, 5, 5, 7, 8, 9]);
  });

  it.each([
    ['that were reported', minutes(12, 45), at(12, 45)],
    ['of their own, while an earlier end stands there', minutes(9, 15), at(12, 40)],
  ])('take the times %s', (_, Break1End, end) => {
    // The break began at 12:10. An end of 12:45 is taken as it stands; 9:15 lies before the
    // beginning, so the planned 30 minutes lead to 12:40.
    const reported = { ...noon, Break1Start: minutes(12, 10), Break1End, Break1Status: 6 };
    const [, item] = list(calls, {}, { tour: reported });
    expect(item).toMatchObject({ time: at(12, 10), data: { end, duration: 30 } });
  });

  it('stand in their order in a night, too', () => {
    const night = { Begin: at(22), End: at(6) };
    // Break 2 has the smaller number of minutes, 120 against 1380, but falls after midnight and so
    // comes second.
    const late = { Break1: minutes(23), Break1Minutes: 30, Break2: minutes(2), Break2Minutes: 15 };
    expect(read(list([call(1, 2)], {}, { tour: { ...night, ...late } }))).toBe('1* break1* break2*');
  });

  it('wait like calls where the server plans them so', () => {
    // Break3 has no minutes here: it only closes the time window of the first break and makes no
    // entry of its own.
    const tour = { ...noon, Break1Status: 2, Break3: minutes(14) };
    const tasks = [call(1, 6), call(2, 6), call(4, 2)];
    expect(read(list(tasks, {}, { tour, breaksAsCalls: true }))).toBe('1 2 4*');
    // With a start the break appears. Calls hold the places 1, 2 and 4, so it takes 3 and is the
    // next thing to do, which shuts call 4.
    const planned = { ...tour, Break1Start: minutes(12) };
    const items = list(tasks, {}, { tour: planned, breaksAsCalls: true });
    expect(read(items)).toBe('1 2 break1* 4');
    expect(items[2].data).toMatchObject({ timeWindowStart: at(12), timeWindowEnd: at(14) });
  });

  it('belong to the tour of their day, and the next one holds up the calls behind it', () => {
    // The first shares place 5 with a call and goes before it. The second lies on the next day and
    // is left out.
    const interruptions = [
      { reihenfolge: 5, State: 2, Start: at(12), Arrival: new Date(0) },
      { reihenfolge: 1, Date: nextTour.Date },
    ];
    const items = list(calls, {}, { interruptions });
    expect(read(items)).toBe('1 pause1* 5 7');
    expect(items[1].time).toEqual(at(12));
    expect(read(list(calls, { absenceFeedback: 'Disabled' }, { interruptions }))).toBe('1 pause1 5* 7');
  });

  it('belong to their day also where it is still yesterday at the office’s midnight', () => {
    // The beginning decides about the day, not Date, which falls on the evening before.
    const planned = { Date: at(18, 0, 5), Start: at(8, 30), Arrival: at(8, 30) };
    expect(list([], {}, { interruptions: [planned] }).map(({ time }) => time)).toEqual([at(8, 30)]);
  });

  it('belong to the night in which they are, also after midnight', () => {
    const tour = { Begin: at(22), End: at(6) };
    // One o'clock on the 7th lies within the night from 22:00 to 6:00; the same hour on the 8th
    // and 23:00 on the 7th do not.
    const interruptions = [7, 8].map((date) => ({ Date: at(0, 0, date), Start: at(1, 0, date) }));
    const later = { ...interruptions[0], Start: at(23, 0, 7) };
    const items = list([], {}, { tour, interruptions: [...interruptions, later] });
    expect(items.map(({ time }) => time)).toEqual([at(1, 0, 7)]);
  });

  it('lie in the night that their tour’s day goes on into', () => {
    const tour = { Begin: at(22), End: at(6) };
    // Exactly midnight and half past. Midnight counts as a real time here because the tour is
    // still running then.
    const interruptions = [0, 0.5].map((hour) => ({
      Start: at(0, hour * 60, 7),
      Arrival: at(0, hour * 60, 7),
    }));
    const items = list([], {}, { tour, interruptions });
    expect(items.map(({ time }) => time)).toEqual([at(0, 0, 7), at(0, 30, 7)]);
  });

  it('stand there once when the office has them before their number is known here', () => {
    // The entries -1 and 41 share an ID, so only the technician's own is kept; 42 has another and
    // stays.
    const [ID, other] = ['5c1f', '77ab'];
    const interruptions = [
      { NR: -1, ID },
      { NR: 41, ID },
      { NR: 42, ID: other },
      { NR: 43, ID: '' },
    ];
    expect(read(list([], {}, { interruptions }))).toBe('pause-1 pause42 pause43');
  });

  it('stay with their tour where a day has three, also once the first is over', () => {
    const otherTours = [
      { Nr: 3, Date: day, DayTrip: 1, Begin: new Date(1970, 0, 1, 5), Status: ended },
      { Nr: 4, Date: day, DayTrip: 3, Begin: new Date(1970, 0, 1, 18) },
    ];
    const tour = { DayTrip: 2, Begin: new Date(1970, 0, 1, 13) };
    // These get the numbers 1 to 3 and all name place 1, yet each goes to the tour whose number it
    // gives.
    const planned = [3, 7, 4].map((TourId) => ({ TourId, tagestour: 1 }));
    // These get 4 to 6 and have no tour number that fits, so their place in the day decides.
    // Numbers 1 and 4 belong to the ended first tour and never show.
    const entered = [1, 2, 3].map((tagestour) => ({ TourId: 0, tagestour }));
    const interruptions = [...planned, ...entered];
    const read = (config: TaskListConfig) =>
      list([], config, { otherTours, tour, interruptions }).map(({ data }) => 'NR' in data && data.NR);
    expect([read({}), read({ showFutureTourCalls: true })]).toEqual([
      [2, 5],
      [2, 5, 3, 6],
    ]);
  });

  it('stay away while only the other tour of their day is listed', () => {
    const night = { Nr: 6, Date: at(0, 0, 5), Begin: at(22), End: at(6) };
    const otherTours = [{ Nr: 3, Date: day }, night, nextTour];
    // The first two belong to unlisted tours, 3 of the same day and 6 of the night before. The
    // last two match no tour by number on this day and fall to the listed one.
    const interruptions = [
      { TourId: 3 },
      { TourId: 6, Start: at(1) },
      { TourId: 0 },
      // Moved from tomorrow to today.
      { TourId: nextTour.Nr },
    ];
    expect(read(list([], {}, { otherTours, interruptions }))).toBe('pause3 pause4');
  });
});

it('two calls know of each other, though only one says so', () => {
  const { task_relation_type_in_same_tour_after: after, task_relation_type_in_same_tour_before: before } =
    Relation;
  // Only call 2 names a relation. Call 1 gets the opposite one, and is the main call because the
  // other refers to it.
  const calls = [call(1, 2), call(2, 2, { RelationType: after, RelationNr: 1 })];
  expect(list(calls).map(({ relations }) => relations)).toEqual([
    [{ relationType: before, relatedCallNr: 2, isMainRelationCall: true }],
    [{ relationType: after, relatedCallNr: 1, isMainRelationCall: false }],
  ]);
  expect(list(calls, { hideCallRelations: true }).flatMap(({ relations }) => relations)).toEqual([]);
});
