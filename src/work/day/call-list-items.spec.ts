/*
 * Checks how lists of items are searched, sorted, opened for work and turned into calendar
 * entries. The items come from the fixture with a few fields set, so the expectations rest on its
 * defaults too: changing those can break ids, durations and orders expected here.
 */
import type { CallListItem } from './call-list-item';
import { breakItem, callItem, interruptionItem } from './call-list-items.fixture';
import { enableAllItems, enableItemsOfFirstNetId, enableItemsOfTaskType } from './enable-call-list-items';
import {
  compareBreaksFirst,
  findCallListItemById,
  findFirstConfirmedItem,
  findLastDoneItem,
} from './find-call-list-items';
import { getDateRange, toCalendarEvents } from './scheduler-events';

const at = (hour: number) => new Date(2024, 4, 1, hour);

describe('the items of a tour', () => {
  it('are found by the number of their call or the id of their pause', () => {
    const items = [callItem({ Nr: 4 }), breakItem({}), interruptionItem({})];
    // In the order of the items. The break's id begins with its tour number 7 and ends with its
    // sequence number 3, both from the fixture.
    const ids = ['4', 'break_7_1_3', 'interruption_0_1_2_2'];
    expect(ids.map((id) => findCallListItemById(items, id))).toEqual(items);
  });

  it('tell the last one done and the first one confirmed, whatever the form of their times', () => {
    // Only the item at index 0 has its time as text, as in a stored list. The two at 12 tie, and
    // the first of them wins, because an item must be strictly later to replace the one found so
    // far.
    const done = [9, 12, 12].map((hour, index) =>
      callItem({ Nr: index, TourNr: 7, Status: 6 }, { time: index ? at(hour) : at(hour).toISOString() }),
    );
    const confirmed = [15, 14].map((hour) =>
      callItem({ Nr: hour, TourNr: 7, Status: 2 }, { time: at(hour) }),
    );
    const ofAnotherTour = callItem({ TourNr: 8, Status: 6 }, { time: at(20) });
    const items = [...done, ...confirmed, ofAnotherTour];
    expect(findLastDoneItem(items, 7)).toBe(done[1]);
    expect(findFirstConfirmedItem(items, 7)).toBe(confirmed[1]);
    expect(findLastDoneItem(items, 9)).toBeNull();
  });

  it('stand behind the pauses at their place, and these by their start', () => {
    const late = interruptionItem({ Start: at(12) });
    const early = interruptionItem({ Start: at(10) });
    const call = callItem({});
    expect([call, late, early].sort(compareBreaksFirst)).toEqual([early, late, call]);
    const [noon, morning] = [12, 9].map((hour) => breakItem({ time: at(hour) }));
    // These breaks have no window of their own, so their time decides, while the interruption is
    // placed by its Start: 9, 10, 12, then the call.
    expect([call, noon, early, morning].sort(compareBreaksFirst)).toEqual([morning, early, noon, call]);
  });
});

describe('opening items for work', () => {
  // Builds a new list for each case, since opening changes the items in place.
  const items = (): CallListItem[] => [
    callItem({ Nr: 1, GeoNID: 5, Status: 6 }, { TaskType: { Nr: 1, ID: 'A' } }),
    callItem({ Nr: 2, GeoNID: 6, Status: 2 }, { TaskType: { Nr: 1, ID: 'A' } }),
    breakItem({}),
    callItem({ Nr: 3, GeoNID: 7, Status: 2 }),
    callItem({ Nr: 4, GeoNID: 6, Status: 2 }),
  ];

  // The numbers are indexes, not call numbers. By place, item 0 is done and passed over, so item 1
  // sets the place to 6: items 1 and 4 open, item 3 at place 7 stays closed, and the break opens
  // anyway.
  it.each([
    ['all', enableAllItems, [1, 2, 3, 4]],
    ['those of a type', (list: CallListItem[]) => enableItemsOfTaskType(list, 'A'), [1, 2]],
    ['those at the place of the next open one', enableItemsOfFirstNetId, [1, 2, 4]],
  ])('%s, but never what is done', (_, enable, opened) => {
    const list = items();
    enable(list);
    expect(list.flatMap((item, index) => (item.readonly ? [] : [index]))).toEqual(opened);
  });
});

describe('the calendar', () => {
  it('shows each item in its own way', () => {
    const absence: CallListItem = {
      ...interruptionItem({}),
      Type: 'absence',
      time: at(0),
      data: { NR: 3, hexColor: '#112233', localizedTitle: 'Holiday' },
    };
    const events = toCalendarEvents(
      [
        callItem(
          { Street: 'Hill 1', Status: 2, Duration: 45 },
          { TaskType: { Nr: 1, ColorSched: 0x0000ff } },
        ),
        callItem({ Nr: 9 }, { Type: 'container' }),
        breakItem({ breakType: 2 }),
        interruptionItem({ InterruptionTypeNr: 1, Color: -1 }),
        absence,
      ],
      { interruptionTypes: [{ Nr: 1, Name: 'Doctor' }] },
    );
    // Colour numbers hold red in the lowest byte, so 0x0000ff becomes #ff0000. The interruption's
    // -1 gives no colour, which leaves the fixed one.
    expect(events.map(({ type, text, color, duration }) => [type, text, color, duration])).toEqual([
      ['task', 'Hill 1', '#ff0000', 45],
      ['container', '', '#fbc02d', 0],
      ['break 2', 'Break', '#fbc02d', 30],
      ['interruption', 'Doctor', '#e0560b', 0],
      ['absence', 'Holiday', '#112233', 1440],
    ]);
    expect(events[0].statusColor).toBe('var(--kvx-status-color-2)');
    expect(events[1]).not.toHaveProperty('statusColor');
    expect(events[4].allDay).toBe(true);
  });

  it('knows the days that the device holds', () => {
    // The record without a date becomes NaN and is dropped; the others need not be sorted.
    expect(getDateRange([{ Date: at(3) }, {}, { Date: at(1) }])).toEqual({
      startDate: at(1),
      endDate: at(3),
    });
    expect(getDateRange([])).toEqual({});
  });
});
