import type { Store } from '@ngxs/store';
import type { Task } from '../../core/entities/entity-types';
import { findRelationPath } from '../../core/entities/relations/find-relation-path';
import { isString } from '../../core/utility/values/type-tests';
import {
  selectEntityById,
  selectEntityGroups,
  selectEntitySlice,
} from '../../state/entities/entities.selectors';
import { callsOf } from '../queue/machine/request-rules';
import { isSynchronisation, type RequestQueueItem } from '../queue/request-queue-item';

const isoTime = /^\d{4}-\d{2}-\d{2}T/;

/** What the technician knows the request by: its call, and the values that he has changed there. */
export function describeSubject(store: Store, item: RequestQueueItem): string | undefined {
  const values = isSynchronisation(item) ? valuesIn(item).join(', ') : '';
  return [findCall(store, item)?.Id, values].filter(Boolean).join(': ') || undefined;
}

/** Of those that can be read as they are. */
function valuesIn({ localChanges }: RequestQueueItem): unknown[] {
  const records = Object.values(localChanges).flatMap((changes) => Object.values(changes));
  const values = records.flatMap((fields) => Object.values(fields ?? {}));
  return values.filter((value) =>
    isString(value) ? value && !isoTime.test(value) : typeof value === 'number',
  );
}

/** The call by which the technician knows what the request is about. */
export function findCall(store: Store, item: RequestQueueItem): Task | null {
  const [callNr] = callsOf(item);
  return callNr ? store.selectSnapshot(selectEntityById('Task', callNr)) : findCallOfRecord(store, item);
}

/** A package, say, belongs to a call by its purchase. */
function findCallOfRecord(store: Store, { localChanges }: RequestQueueItem): Task | null {
  const [[name, records] = ['', {}]] = Object.entries(localChanges);
  const idField = store.selectSnapshot(selectEntitySlice(name))?.idField ?? '';
  const groups = store.selectSnapshot(selectEntityGroups(findRelationPath('Task', name), name));
  const group = groups.find((each) => String(each[name]?.[idField]) in records);
  return group?.['Task'] ?? null;
}
