import { EnumTaskStatus } from '../../src/core/entities/enums/calls/enum-task-status';
import type { EntityId } from '../../src/core/entities/entity-slice';
import type { MessageName } from '../../src/sync/messages/message-catalogue';
import { isRecord } from '../messages/json-values';
import type { RecordStore } from '../records/record-store';

/** The messages that change a call, with the member that names it. */
const callMembers: Readonly<Partial<Record<MessageName, string>>> = {
  MobileSetCallState: 'CallNr',
  MobileUpdateCall: 'Id',
  MobileRegisterService: 'CallNr',
  MobileEditObjectAssignment: 'CallNr',
};

/** Whether a message would change a call that is finished. */
export function changesFinishedCall(name: MessageName, message: unknown, records: RecordStore): boolean {
  const member = callMembers[name];
  return member !== undefined && isRecord(message) && isFinished('Task', Number(message[member]), records);
}

/** Whether a record is a finished call, or was booked on one. */
export function isFinished(entity: string, id: EntityId, records: RecordStore): boolean {
  if (entity === 'SCService2Call') {
    return isFinished('Task', records.find(entity, id)?.TaskNr ?? 0, records);
  }
  return entity === 'Task' && records.find(entity, id)?.Status === EnumTaskStatus.task_status_06_done;
}
