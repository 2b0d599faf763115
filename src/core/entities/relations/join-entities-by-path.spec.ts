/*
 * Checks the join of records along a path of types, on slices that `store` and `filled` build from
 * the real `EntitySchema`, so the links between types are those of the program. The cases cover
 * which records of the first type count, how rows multiply up to the main type, what is merely
 * looked up after it, and the order of the rows.
 */
import { EntitySchema } from '../entity-schema';
import type { EntityRecord, EntitySlice } from '../entity-slice';
import { type IdFilter, joinEntitiesByPath } from './join-entities-by-path';
import { TaskServicePath } from './relation-paths';

/**
 * With no texts at hand, a translation field becomes "" even in a record that lacks it, which is
 * why expected rows show a `LocalizationID` that the input does not have.
 */
const noTexts = new Map<string, string>();

describe('joinEntitiesByPath', () => {
  it('makes one row a call and adds its type where there is one', () => {
    const slices = store({
      Task: [
        { Nr: 1, TaskType: 5 },
        { Nr: 2, TaskType: 6 },
      ],
      TaskType: [{ Nr: 5, Name: 'Repair' }],
    });
    expect(joinEntitiesByPath(['Task', 'TaskType'], slices, 'Task', noTexts, [], [])).toEqual([
      { Task: { Nr: 1, TaskType: 5 }, TaskType: { Nr: 5, Name: 'Repair', LocalizationID: '' } },
      { Task: { Nr: 2, TaskType: 6 } },
    ]);
  });

  it('finds the calls of a tour and those inside its container calls, each once', () => {
    const slices = store({
      TourData: [{ Nr: 1 }, { Nr: 2 }],
      Task: [
        { Nr: 10, CarrierTaskNr: 12 },
        { Nr: 11, TourNr: 2 },
        { Nr: 12, TourNr: 1 },
        { Nr: 13, TourNr: 1, CarrierTaskNr: 12 },
        { Nr: 14 },
      ],
    });
    // Calls 12 and 13 name tour 1 themselves. Call 10 comes along through its container 12; so
    // would 13, but it is there already and must not appear twice.
    expect(callsOf(slices, [1])).toEqual([10, 12, 13]);
    expect(callsOf(slices, [9])).toEqual([]);
    // A list with nothing but null selects no tour, unlike the empty list below, which selects all
    // of them.
    expect(callsOf(slices, [null])).toEqual([]);
    expect(callsOf(slices, (tour) => tour['Nr'] === 2)).toEqual([11]);
    expect(callsOf(slices, [])).toEqual([10, 11, 12, 13]);
  });

  it('orders the rows by the joined records first, then by the rows they join', () => {
    const slices = store({
      Purchase: [{ NR: 3 }, { NR: 1 }],
      PurchasePackage: [
        { NR: 20, PurchaseNr: 3 },
        { NR: 10, PurchaseNr: 3 },
        { NR: 15, PurchaseNr: 1 },
      ],
    });
    const rows = joinEntitiesByPath(
      ['Purchase', 'PurchasePackage'],
      slices,
      'PurchasePackage',
      noTexts,
      [],
      [],
    );
    // The packages come in the order of their keys, 10, 15, 20, so the rows of purchase 3 are not
    // side by side.
    expect(rows.map(({ Purchase, PurchasePackage }) => [PurchasePackage?.NR, Purchase?.NR])).toEqual([
      [10, 3],
      [15, 1],
      [20, 3],
    ]);
  });

  it('drops what it only passes through and looks up what follows the main type', () => {
    const slices = store({
      Task: [{ Nr: 1 }, { Nr: 2 }],
      SCService2Call: [
        { NR: -1, TaskNr: 1, ServiceNr: 7 },
        { NR: 4, TaskNr: 2, ServiceNr: 7 },
        { NR: 5, TaskNr: 1, ServiceNr: 8 },
      ],
      SCService: [{ NR: 7, ServiceGroup_Nr: 9 }],
      SCServiceGroup: [{ NR: 9 }],
    });
    // Row 5 comes before row -1 because an object lists whole-number keys from 0 up first and "-1"
    // after them as a plain text. Service 8 is not stored, so its row stays without service and
    // group instead of being dropped.
    expect(joinEntitiesByPath(TaskServicePath, slices, 'SCService2Call', noTexts, [1], ['Task'])).toEqual([
      { SCService2Call: { NR: 5, TaskNr: 1, ServiceNr: 8 } },
      {
        SCService2Call: { NR: -1, TaskNr: 1, ServiceNr: 7 },
        SCService: { NR: 7, ServiceGroup_Nr: 9, LocalizationID: '' },
        SCServiceGroup: { NR: 9 },
      },
    ]);
  });

  it('attaches no record that only happens to have the key', () => {
    const slices = store({ Purchase: [{ NR: 7 }], PurchasePackage: [{ NR: 7, PurchaseNr: 3 }] });
    expect(joinEntitiesByPath(['Purchase', 'PurchasePackage'], slices, 'Purchase', noTexts, [], [])).toEqual([
      { Purchase: { NR: 7 } },
    ]);
  });

  // With `TourData` as main type the driver is looked up by its key; with `Driver` as main type it
  // is matched by field value. Both ways have to take "5" and 5 as equal.
  it.each(['TourData', 'Driver'])(
    "finds a tour's driver by the text that the tour holds (for %s)",
    (main) => {
      const slices = store({ TourData: [{ Nr: 1, TourDriver: '5' }], Driver: [{ NR: 5 }] });
      const rows = joinEntitiesByPath(['TourData', 'Driver'], slices, main, noTexts, [], []);
      expect(rows).toEqual([{ TourData: { Nr: 1, TourDriver: '5' }, Driver: { NR: 5 } }]);
    },
  );

  it('joins a described type to its object, and nothing to nothing', () => {
    // `Pump` has no lookup fields, so the link by `ObjectGUID` comes from `findLookupPair` itself.
    // Object 4 has no `GUID` and pump q no `ObjectGUID`: two absent values must not count as a
    // match.
    const slices = {
      ...store({ Task: [{ Nr: 1, ObjectNr: 3 }], Object: [{ Nr: 3, GUID: 'a' }, { Nr: 4 }] }),
      Pump: filled({ ...EntitySchema.Report, idField: 'GUID', lookupFields: {} }, [
        { GUID: 'p', ObjectGUID: 'a' },
        { GUID: 'q' },
      ]),
    };
    const rows = joinEntitiesByPath(['Object', 'Pump'], slices, 'Pump', noTexts, [], []);
    expect(rows).toEqual([{ Object: { Nr: 3, GUID: 'a' }, Pump: { GUID: 'p', ObjectGUID: 'a' } }]);
  });

  it('keeps the rows when a looked-up type has no records, and has none without the main type', () => {
    const slices = store({ TourData: [{ Nr: 1 }], Task: [{ Nr: 2, TourNr: 1 }] });
    const path = ['TourData', 'Task', 'TaskType'];
    // `Task` is reached before the path meets the empty `TaskType`, so its row stays; with
    // `TaskType` as main type the same gap leaves no row.
    expect(joinEntitiesByPath(path, slices, 'Task', noTexts, [], [])).toHaveLength(1);
    expect(joinEntitiesByPath(path, slices, 'TaskType', noTexts, [], [])).toEqual([]);
    expect(joinEntitiesByPath(['Unknown'], slices, 'Unknown', noTexts, [], [])).toEqual([]);
  });

  it('translates the records it joins', () => {
    const slices = store({ AbsenceType: [{ NR: 1, LocalizationID: 'sick' }] });
    const texts = new Map([['sick', 'Krank']]);
    expect(joinEntitiesByPath(['AbsenceType'], slices, 'AbsenceType', texts, [], [])).toEqual([
      { AbsenceType: { NR: 1, LocalizationID: 'sick', localizedLabel: 'Krank' } },
    ]);
  });
});

function callsOf(slices: Record<string, EntitySlice>, tours: IdFilter): unknown[] {
  const rows = joinEntitiesByPath(['TourData', 'Task'], slices, 'Task', noTexts, tours, []);
  return rows.map(({ Task }) => Task?.Nr);
}

/**
 * Types without records here keep their slice from `EntitySchema`; the copy keeps the shared
 * schema unchanged.
 */
function store(records: Record<string, EntityRecord[]>): Record<string, EntitySlice> {
  const slices: Record<string, EntitySlice> = { ...EntitySchema };
  for (const name of Object.keys(records)) slices[name] = filled(slices[name], records[name]);
  return slices;
}

/**
 * `ids` keeps the order given, while `entities` lists whole-number keys in ascending order,
 * whatever order the records came in.
 */
function filled(slice: EntitySlice, records: EntityRecord[]): EntitySlice {
  const ids = records.map((record) => record[slice.idField] as number);
  return { ...slice, ids, entities: Object.fromEntries(records.map((record, at) => [ids[at], record])) };
}
