import type { ContextEntity } from '../../state/oxel/context-entity-chain';
import { type EntitySelectorContext, resolveEntityContext } from './resolve-entity-context';

const engineer = { entityName: 'Engineer', entityId: 1 };
const tour = { entityName: 'TourData', entityId: 7 };
const call = { entityName: 'Task', entityId: 17 };
const followUp = { entityName: 'Task', entityId: 18 };
const noCall = { entityName: 'Task', entityId: null };

type Case = [string, string, EntitySelectorContext, ContextEntity[], string[], (number | null)[]];

it.each<Case>([
  ['the call of its process', 'Task', {}, [engineer, tour, call], ['Task'], [17]],
  ['what hangs off the call', 'TaskType', {}, [engineer, tour, call], ['Task', 'TaskType'], [17]],
  ['the calls of the tour', 'Task', { resolveList: true }, [engineer, tour, call], ['TourData', 'Task'], [7]],
  ['the innermost of two calls', 'Task', {}, [call, followUp], ['Task'], [18]],
  ['the innermost of the same two calls the other way round', 'Task', {}, [followUp, call], ['Task'], [17]],
  [
    'the chosen record before that of the process',
    'Task',
    { selectedEntityName: 'Task', selectedEntityId: 20 },
    [call],
    ['Task'],
    [20],
  ],
  [
    'the chosen record that has the number 0',
    'Task',
    { selectedEntityName: 'Task', selectedEntityId: 0 },
    [call],
    ['Task'],
    [0],
  ],
  ['all records when none is chosen', 'Task', { selectedEntityName: 'Task' }, [call], ['Task'], []],
  [
    'the way from the chosen record',
    'TaskType',
    { selectedEntityName: 'Task', selectedEntityId: 20 },
    [call],
    ['Task', 'TaskType'],
    [20],
  ],
  ['no call in the process of none', 'Task', {}, [engineer, tour, noCall], ['Task'], [null]],
  ['nothing of a call there', 'TaskType', {}, [tour, noCall], ['TourData', 'Task', 'TaskType'], [null]],
  ['the tour all the same', 'TourData', {}, [engineer, tour, noCall], ['TourData'], [7]],
  ['its calls as well', 'Task', { resolveList: true }, [engineer, tour, noCall], ['TourData', 'Task'], [7]],
  ['every record where nothing leads to it', 'Settings', {}, [engineer, tour, call], ['Settings'], []],
])('finds %s', (_what, entityName, context, chain, path, id) => {
  expect(resolveEntityContext(entityName, context, chain)).toEqual({ path, id });
});
