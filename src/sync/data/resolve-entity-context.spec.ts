import type { EntityRecord } from '../../core/entities/entity-slice';
import { EntitySchema } from '../../core/entities/entity-schema';
import type { ContextEntity } from '../../state/oxel/instances';
import type { WorkLevel } from '../../state/oxel/work-levels';
import { type EntitySelectorContext, resolveEntityContext } from './resolve-entity-context';

const record = (entityName: string, entityId: number) => ({ entityName, entityId });
const on = (own: ContextEntity | null, ...chosen: { entityName: string; entityId: number }[]): WorkLevel => ({
  own,
  chosen,
});
const engineer = record('Engineer', 1);
const tour = record('TourData', 7);
const call = record('Task', 17);
const followUp = record('Task', 18);
const noCall = { entityName: 'Task', entityId: null };

const holding = (name: 'Task' | 'TourData', ...records: EntityRecord[]) => ({
  [name]: {
    ...EntitySchema[name],
    entities: Object.fromEntries(records.map((entry) => [entry['Nr'], entry])),
  },
});
const slices = {
  ...EntitySchema,
  ...holding('Task', { Nr: 17, CustomerNr: 3, ObjectNr: 50 }, { Nr: 18, CustomerNr: 4, ObjectNr: 0 }),
  ...holding('TourData', { Nr: 7, EngineerNr: 2, TourDriver: 8 }),
};

type Case = [string, string, EntitySelectorContext, WorkLevel[], string[], (number | null)[]];
const inCall = [on(call), on(tour), on(engineer)];

it.each<Case>([
  ['the call of its process', 'Task', {}, inCall, ['Task'], [17]],
  ['what hangs off the call', 'SCService2Call', {}, inCall, ['Task', 'SCService2Call'], [17]],
  ['whom the call names', 'Customer', {}, inCall, ['Task', 'Customer'], [17]],
  ['the engineer of the tour, as it stands now', 'Engineer', {}, inCall, ['TourData', 'Engineer'], [7]],
  ['the technician until a tour is chosen for his day', 'Engineer', {}, [on(engineer)], ['Engineer'], [1]],
  [
    'the engineer of that tour from then on, who may be a van',
    'Engineer',
    {},
    [on(engineer, record('Engineer', 2), tour)],
    ['TourData', 'Engineer'],
    [7],
  ],
  ['the innermost of two calls', 'Task', {}, [on(followUp), ...inCall], ['Task'], [18]],
  [
    'the device of the call, whichever he has looked at',
    'Object',
    {},
    [on(call, record('Object', 42))],
    ['Task', 'Object'],
    [17],
  ],
  [
    'the chosen device where the call names none',
    'Object',
    {},
    [on(followUp, record('Object', 42))],
    ['Object'],
    [42],
  ],
  [
    'no device for a call that names none, whatever the call around it is about',
    'Object',
    {},
    [on(followUp), ...inCall],
    ['Task', 'Object'],
    [18],
  ],
  ['the call that was chosen in the tour', 'Task', {}, [on(tour, followUp), on(engineer)], ['Task'], [18]],
  ['what that one names', 'Customer', {}, [on(tour, followUp), on(engineer)], ['Task', 'Customer'], [18]],
  [
    'what hangs off it, not off all the others',
    'SCService2Call',
    {},
    [on(tour, followUp)],
    ['Task', 'SCService2Call'],
    [18],
  ],
  [
    'what hangs off the call itself, whichever other one was chosen inside it',
    'SCService2Call',
    {},
    [on(call, followUp), on(tour)],
    ['Task', 'SCService2Call'],
    [17],
  ],
  ['the latest choice first', 'TaskType', {}, [on(engineer, tour, followUp)], ['Task', 'TaskType'], [18]],
  [
    'the record chosen on the screen before that of the process',
    'Task',
    { selectedEntityName: 'Task', selectedEntityId: 0 },
    inCall,
    ['Task'],
    [0],
  ],
  [
    'whom the record on the screen names',
    'Customer',
    { selectedEntityName: 'Task', selectedEntityId: 18 },
    inCall,
    ['Task', 'Customer'],
    [18],
  ],
  ['all records when none is chosen there', 'Task', { selectedEntityName: 'Task' }, inCall, ['Task'], []],
  ['no call in the process of none', 'Task', {}, [on(noCall), on(tour)], ['Task'], [null]],
  ['nothing of a call there', 'TaskType', {}, [on(noCall), on(tour)], ['Task', 'TaskType'], [null]],
  ['the tour all the same', 'TourData', {}, [on(noCall), on(tour)], ['TourData'], [7]],
  ['every record where nothing leads to it', 'Settings', {}, inCall, ['Settings'], []],
])('finds %s', (_what, entityName, context, levels, path, id) => {
  const around = { levels, technician: [], slices };
  expect(resolveEntityContext(entityName, context, around)).toEqual({ path, id });
});

it.each([
  ['of the tour around a call', inCall],
  ['of the tour around the process of none', [on(noCall), on(tour), on(engineer)]],
])('finds the list of calls %s', (_, levels) => {
  const around = { levels, technician: [], slices };
  const list = { path: ['TourData', 'Task'], id: [7] };
  expect(resolveEntityContext('Task', { resolveList: true }, around)).toEqual(list);
});

it('knows who drives, whoever was planned, but not who drove another tour', () => {
  const around = { levels: inCall, technician: [record('Driver', 5)], slices };
  expect(resolveEntityContext('Driver', {}, around)).toEqual({ path: ['Driver'], id: [5] });
  const row = { selectedEntityName: 'TourData', selectedEntityId: 7 };
  expect(resolveEntityContext('Driver', row, around)).toEqual({ path: ['TourData', 'Driver'], id: [7] });
});
